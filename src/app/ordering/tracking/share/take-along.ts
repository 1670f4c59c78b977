import type { Clipboard } from '@angular/cdk/clipboard';

/** Whether the text is on the clipboard now. Many web views refuse the newer way and still allow the older one. */
export async function copyText(text: string, olderWay: Clipboard): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch (error) {
    console.warn('The clipboard refuses', error);
    return olderWay.copy(text);
  }
}

/** Hands the browser an address to save under a file name. */
export function download(href: string, fileName: string, target = ''): void {
  const link = Object.assign(document.createElement('a'), { href, download: fileName, target, hidden: true });
  document.body.append(link);
  link.click();
  link.remove();
}
