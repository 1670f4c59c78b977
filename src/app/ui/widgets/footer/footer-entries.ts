import type { MenuItem } from '../../../core/routing/menu-item';
import type { AgreementRecord } from '../../services/agreement.service';

/** A link of the footer's menu, or the agreement that stands in its place. */
export type FooterEntry = MenuItem | (AgreementRecord & { type: 'agreement' });

export function isAgreementEntry(entry: FooterEntry): entry is AgreementRecord & { type: 'agreement' } {
  return entry.type === 'agreement';
}

/** Puts the agreements in the places that the menu keeps for them; a place without its agreement is dropped. */
export function withAgreements(items: MenuItem[], agreements: AgreementRecord[]): FooterEntry[] {
  return items.flatMap((item): FooterEntry[] => {
    if (item.type !== 'agreement') return [item];
    const agreement = agreements.find(({ id }) => `${id}` === `${item.id}`);
    return agreement ? [Object.assign(agreement, { type: 'agreement' as const })] : [];
  });
}
