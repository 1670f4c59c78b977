import type { KeyQueue } from './key-queue';
import type { PreferencesPlugins } from './preferences-plugins';
import type { StorageCipherService } from './storage-cipher.service';

/** Done once on a device, at the start of the first version that encrypts. A value that can't be read stays where it is. */
export async function moveToEncrypted(
  { plain, encrypted }: Awaited<ReturnType<PreferencesPlugins['load']>>,
  cipher: StorageCipherService,
  queue: KeyQueue,
): Promise<void> {
  const autoSave = async (isAutoSave: boolean) => {
    await encrypted.setIsAutoSaveMember({ isAutoSave });
    await encrypted.setIsAutoSaveNormal({ isAutoSave });
  };
  const moved: string[] = [];
  try {
    await autoSave(false);
    for (const key of (await plain.keys()).keys) {
      try {
        await queue.run(key, async () => {
          const { value } = await plain.get({ key });
          if (value) await encrypted.set({ key, value: await cipher.encrypt(value) });
        });
        moved.push(key);
      } catch (error) {
        console.warn('Cannot move', key, error);
      }
    }
    await encrypted.saveImmediately();
    // Not before: the phone may end the app at any time.
    for (const key of moved) await plain.remove({ key });
  } finally {
    // Without it nothing would be kept for the rest of the run.
    await autoSave(true);
  }
}
