import { LateCode } from '../core/platform/late-code';

/** A browser asks for a picture once: after a dropped line it would stay blank, and so would an icon of the sprite file. */
export function retryLostPictures(lateCode: LateCode): void {
  let lost: Element[] = [];
  const note = (picture: EventTarget | null) => {
    if (!(picture instanceof HTMLImageElement || picture instanceof SVGUseElement)) return;
    // The first asks for all.
    if (lost.push(picture) > 1) return;
    let wasDown = false;
    const ask = () => {
      const answer = fetch(location.href, { method: 'HEAD', cache: 'no-store' });
      answer.catch(() => (wasDown = true));
      return answer;
    };
    void lateCode
      .keepTrying(ask, () => true)
      .then(() => {
        // With the line up, there is no such picture.
        if (wasDown) {
          lost.forEach(askAgain);
          drawAgain();
        }
        lost = [];
      });
  };
  // These events don't bubble.
  document.addEventListener('error', ({ target }) => note(target), true);
  // Nobody heard of those that were lost before. The line may be back by now.
  document.querySelectorAll<HTMLImageElement | SVGUseElement>('img, use').forEach((picture) => {
    if (isBlank(picture)) askAgain(picture);
  });
}

function isBlank(picture: HTMLImageElement | SVGUseElement): boolean {
  if (picture instanceof SVGUseElement) return !picture.getBBox().width;
  return picture.complete && !!picture.src && !picture.naturalWidth;
}

function askAgain(picture: Element): void {
  const isSymbol = picture instanceof SVGUseElement;
  const name = isSymbol ? 'xlink:href' : 'src';
  const address = picture.getAttribute(name) ?? '';
  // The same symbol is asked for only after another.
  if (isSymbol) picture.setAttribute(name, '');
  picture.setAttribute(name, address);
}

/** A picture that a style draws says nothing when it is lost. */
function drawAgain(): void {
  for (const { style } of document.querySelectorAll<HTMLElement>('[style*="url("]')) {
    const { cssText } = style;
    style.cssText = '';
    style.cssText = cssText;
  }
}
