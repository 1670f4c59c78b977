/** The value at a dotted path; a list element is reached by its index in brackets, as in "form.searchFields[0].input". */
export function valueAt(tree: unknown, path: string): unknown {
  let value = tree;
  for (const name of path.match(/[^.[\]]+/g) ?? [])
    value = (value as Record<string, unknown> | null | undefined)?.[name];
  return value;
}
