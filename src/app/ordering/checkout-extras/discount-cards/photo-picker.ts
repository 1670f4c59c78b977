export interface IdPhoto {
  /** Of the file, in the phone app. */
  path?: string;
  /** What an image element can load. */
  webPath?: string;
  /** Such as "jpeg" or "heic". */
  format: string;
}

/** The camera plugin's words for a picture that can't be read. */
export const UNREADABLE = 'Error loading image';

const spellings: Record<string, string | undefined> = { jpg: 'jpeg', tif: 'tiff' };

/** The browser's own choice between camera and files. It only opens during a tap, and fails when it is dismissed. */
export async function pickPhoto(): Promise<IdPhoto> {
  const file = await pickFile();
  // Some systems know no type for a file, such as Windows for HEIC.
  const format = (file.type.split('/')[1] ?? file.name.split('.').at(-1) ?? '').toLowerCase();
  return { format: spellings[format] ?? format, webPath: await readAsDataUrl(file) };
}

function pickFile(): Promise<File> {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept: 'image/*',
    hidden: true,
  });
  // Safari may forget a field that is not on the page while the camera is open.
  document.body.append(input);
  return new Promise((resolve, reject) => {
    const end = () => {
      input.remove();
      if (input.files?.length) resolve(input.files[0]);
      else reject(new Error('No photo was chosen'));
    };
    input.addEventListener('change', end);
    input.addEventListener('cancel', end);
    input.click();
  });
}

/** The content policy lets no picture load from a "blob:" address. */
function readAsDataUrl(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(new Error(UNREADABLE));
    reader.readAsDataURL(file);
  });
}
