import { Data } from '../data';

export class Coupon extends Data {
  class = 'Coupon';
  declare id?: number;
  declare name?: string;
}
