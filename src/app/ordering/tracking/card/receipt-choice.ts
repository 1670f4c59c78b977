import type { PlacedOrder } from '../../../model/order/placed-order';

/** One kind of receipt that a brand offers. Its `title` and the options' `display` come in several languages. */
export interface ReceiptField {
  name?: string;
  title?: string;
  options?: { name?: string; value?: string; display?: string }[];
}

/** The kind of receipt that the guest chose and what to show with it. All cards share `fields`, so they are never written. */
export function receiptChoice(
  chosen: PlacedOrder['receiptOption'],
  fields: readonly ReceiptField[] | null,
): { receiptOptionString?: ReceiptField; receiptOptionValue?: { display?: string } | false } {
  const field = chosen && fields?.find(({ name }) => name === chosen.type);
  if (!chosen || !field) return {};
  const { type, subType, value = null } = chosen;
  const options = field.options ?? [];
  const shown =
    type === 'donate'
      ? options.find((option) => option.value === value)
      : value === null && subType !== null
        ? options.find((option) => option.name === subType)
        : { display: value ?? '' };
  return { receiptOptionString: field, receiptOptionValue: shown ?? false };
}
