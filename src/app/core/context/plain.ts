/** The fields of a record without its operations: the context document stays plain JSON, so that the first page needs no model code. */
export type Plain<T> = Pick<
  T,
  { [K in keyof T]: T[K] extends (...args: never[]) => unknown ? never : K }[keyof T]
>;

/** The same, with further fields that only some editions send. */
export type PlainRecord<T> = Plain<T> & Record<string, unknown>;
