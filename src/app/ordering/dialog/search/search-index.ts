import type { Category } from '../../../model/items/category';
import { Item, ItemGroup } from '../../../model/items/item';

/** A guest may type without accents, in hiragana, or with the wide letters and spaces of an Asian keyboard. */
function plainText(text: string): string {
  const withoutAccents = text.normalize('NFKD').replace(/[\u0300-\u036f]/g, '');
  return withoutAccents
    .normalize()
    .toLowerCase()
    .replace(/[ぁ-ゖ]/g, toKatakana);
}

/** Two blanks after a word make a full stop on a phone. */
const searchText = (typed: string) => plainText(typed).replace(/([^\s.])\.\s*$/, '$1');

const toKatakana = (hiragana: string) => String.fromCharCode(hiragana.charCodeAt(0) + 0x60);

/** An item at one of its places in the menu. */
export class SearchEntry {
  /** In the guest's language and as the suggestions have it. */
  private readonly name: string;
  private readonly desc: string;
  private descWords?: Set<string>;
  private copy?: Item;

  constructor(
    readonly category: Category,
    readonly item: Item,
    language: string | null | undefined,
  ) {
    const fields = item as unknown as Record<string, string | undefined>;
    this.name = plainText(`${fields[`name_${language}`] ?? ''}\n${item.name ?? ''}`);
    this.desc = fields[`desc_${language}`] || item.desc || '';
  }

  /** Variations are results of their own, so the copy has none and no "from" price. Made only for what is drawn. */
  get itemObj(): Item {
    return (this.copy ??= Object.assign(new Item(), this.item, { variations: [], minPrice: 0 }));
  }

  /** A name matches by any part of it, a description only by whole words. */
  matches(word: string): boolean {
    return (
      this.name.includes(word) || (this.descWords ??= new Set(plainText(this.desc).split(/\s/))).has(word)
    );
  }
}

/** What the menu search looks through. */
export class SearchIndex {
  private readonly entries: SearchEntry[];
  /** The plain names, whatever the guest's language. */
  private readonly itemNameOptions: { name: string; plain: string }[];

  constructor(categories: readonly Category[], language: string | null | undefined) {
    this.entries = categories.flatMap((category) => {
      const group = category.groups?.[0];
      const items = group ? ItemGroup.getPublishedItemsWithMap(category.id, group, 0) : [];
      return items.map((item) => new SearchEntry(category, item, language));
    });
    const names = new Set(this.entries.flatMap(({ item }) => item.name || []));
    this.itemNameOptions = [...names].sort().map((name) => ({ name, plain: plainText(name) }));
  }

  /** The entries that have all words of the text, in the order of the menu. */
  find(text: string): SearchEntry[] {
    const words = searchText(text).trim().split(' ');
    return this.entries.filter((entry) => words.every((word) => entry.matches(word)));
  }

  /** Names that hold the text just as it was typed. */
  suggest(text: string): string[] {
    if (!text.trim()) return [];
    const typed = searchText(text);
    return this.itemNameOptions.filter(({ plain }) => plain.includes(typed)).map(({ name }) => name);
  }
}
