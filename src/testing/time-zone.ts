/** Runs with the clock of the device set to a zone such as "Europe/Berlin". */
export async function onDeviceIn(zone: string, run: () => void | Promise<void>): Promise<void> {
  const { env } = (globalThis as unknown as { process: { env: Record<string, string | undefined> } }).process;
  const before = env['TZ'];
  env['TZ'] = zone;
  try {
    await run();
  } finally {
    if (before === undefined) delete env['TZ'];
    else env['TZ'] = before;
  }
}
