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

async function firstThatLoads(addresses: string[]): Promise<string> {
  for (const address of addresses) {
    if (await imageExists(address)) return address;
  }
  return '';
}

export function imageExists(address: string): Promise<boolean> {
  return new Promise((resolve) => {
    const image = new Image();
    image.onload = () => resolve(true);
    image.onerror = () => resolve(false);
    image.src = address;
  });
}
