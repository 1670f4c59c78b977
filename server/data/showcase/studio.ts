import { marinaMenu } from '../marina-menu';
import type { StorePlan } from '../store-plan';

/** A store that shows one arrangement or state of the ordering pages. Guests don't find it in the directory. */
export function studio(id: number, name: string, plan: Partial<StorePlan> = {}): StorePlan {
  return {
    id,
    name: `Studio: ${name}`,
    menu: marinaMenu,
    emoji: '🎨🍽️',
    address: '7 Gillman Barracks, Singapore 109443',
    at: [1.2774, 103.8043],
    modes: ['takeaway', 'dinein', 'byod', 'delivery'],
    ...plan,
  };
}
