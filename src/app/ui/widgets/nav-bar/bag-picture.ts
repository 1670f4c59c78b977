const pictures = new Map<string, Promise<string>>();

/** The address of the brand's own picture of the bag; empty when the brand has none. */
export function findBagPicture(brandId: number | string | undefined, sdk: boolean): Promise<string> {
  const folder = `assets/images/${brandId}`;
  const key = `${folder} ${sdk}`;
  let picture = pictures.get(key);
  if (!picture) {
    picture = firstThatLoads(sdk ? [`${folder}/bag.png`, `${folder}/bag.svg`] : [`${folder}/bag.svg`]);
    pictures.set(key, picture);
  }
  return picture;
}

function firstThatLoads([address, ...others]: string[]): Promise<string> {
  if (!address) return Promise.resolve('');
  return imageExists(address).then((exists) => (exists ? address : firstThatLoads(others)));
}

export function imageExists(address: string): Promise<boolean> {
  return new Promise((resolve) => {
    const image = new Image();
    image.onload = () => resolve(true);
    image.onerror = () => resolve(false);
    image.src = address;
  });
}
