/** The build of a version such as "2.4.0 (2026-03-01+2.4.118)", else the whole text. */
export function versionText(version: string): string {
  return /\+([\d.]+)\)/.exec(version)?.[1] ?? version;
}
