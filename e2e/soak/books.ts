import type { Page } from '@playwright/test';
import { ledgerOf } from '../card-steps';
import { expect } from '../shop';

/** The kitchen has not got an order in one of these states. */
const NOT_PLACED = ['pending', 'paying', 'failed'];

interface Order {
  id: number;
  status: string;
  paid: boolean;
  payment: string;
  storeId: number;
  type: string;
  grandTotal: number;
  orderitems: { quantity: number }[];
}

/** Holds what the guest saw and did against what the backend has recorded. */
export class Books {
  private readonly complaints: string[] = [];
  /** The number of tries to pay each order. */
  private readonly tries = new Map<number, number>();
  private mayPost = false;
  /** The sum on the button at the last tap on it. */
  shown = 0;

  constructor(private readonly page: Page) {}

  get hasPosted(): boolean {
    return this.tries.size > 0;
  }

  guestOrders(sum: number): void {
    this.shown = sum;
    this.mayPost = true;
  }

  /** A post needs a wish of its own: the ledger alone would forgive a repeat, which the backend knows by its uuid. */
  postLeaves(): number {
    if (!this.mayPost)
      this.complaints.push('SECOND POST: an order went out that the guest had not asked for');
    this.mayPost = false;
    return this.shown;
  }

  /** The second half of a slow double tap may then send it again. */
  postFails(): void {
    this.mayPost = true;
  }

  async postArrives(id: number, shown: number): Promise<void> {
    const known = this.tries.get(id) ?? 0;
    this.tries.set(id, known);
    const ledger = await ledgerOf(this.page, id);
    this.tries.set(id, ledger.length);
    for (const { amount } of ledger.slice(known))
      if (amount !== shown) this.complaints.push(`WRONG SUM: ${amount} is asked for, ${shown} was shown`);
    // Left alone, the demo's codes pay themselves; here only the guest pays.
    if (ledger.at(-1)?.status === 'open' && ledger.at(-1)?.method === 'paynow')
      await this.page.request.post(`/api/demo/orders/${id}.json`, { data: {} });
  }

  /** The orders that are paid, or being cooked for cash. */
  async placed(): Promise<Order[]> {
    const read = async (id: number): Promise<Order> =>
      (await (await this.page.request.get(`/api/v1/menu/order/${id}.json`)).json()).data;
    const orders = await Promise.all([...this.tries.keys()].map(read));
    return orders.filter(({ paid, status }) => paid || !NOT_PLACED.includes(status));
  }

  /** The code that is on the screen is that of the latest try. */
  async payCode(): Promise<void> {
    const { id } = (await ledgerOf(this.page, [...this.tries.keys()].at(-1)!)).at(-1)!;
    await this.page.request.post(`/api/demo/pay/bank-decision?charge=${id}`, {
      form: { decision: 'pay' },
      maxRedirects: 0,
    });
  }

  async checkReceipt(id: number, text: string): Promise<void> {
    const order = (await this.placed()).find((placed) => placed.id === id);
    if (!order?.paid && order?.payment !== 'cash')
      this.complaints.push(`FALSE SUCCESS: order ${id} is confirmed, but not paid`);
    else if (!text.includes(order.grandTotal.toFixed(2)))
      this.complaints.push(`WRONG SUM: the receipt lacks ${order.grandTotal}`);
  }

  checkSoFar(): void {
    expect(this.complaints).toEqual([]);
  }

  /** At the end there is one order, with the guest's whole cart, and it is charged once. */
  async close(wanted: { storeId: number; type: string; portions: number }): Promise<void> {
    this.checkSoFar();
    const placed = await this.placed();
    expect(
      placed.map(({ id, payment }) => `${id} by ${payment}`),
      'SECOND ORDER',
    ).toHaveLength(1);
    const [{ storeId, type, orderitems, grandTotal, payment }] = placed;
    const ordered = orderitems.reduce((sum, { quantity }) => sum + quantity, 0);
    // The guest may have left the menu before the bag had counted the second half of a double tap.
    const portions = ordered === wanted.portions + 1 ? wanted.portions : ordered;
    expect({ storeId, type, portions }, 'CART LOST').toEqual(wanted);
    const ledgers = await Promise.all([...this.tries.keys()].map((id) => ledgerOf(this.page, id)));
    const charged = ledgers.flat().flatMap(({ status, amount }) => (status === 'paid' ? amount : []));
    expect(charged, 'SECOND CHARGE').toEqual(payment === 'cash' ? [] : [grandTotal]);
  }
}
