import { stampProgress } from '../../model/member/stamps';
import { greetingAt } from './greeting';

describe('what the home tells a member', () => {
  it.each([
    [0, 'morning'],
    [11, 'morning'],
    [12, 'afternoon'],
    [17, 'afternoon'],
    [18, 'evenning'],
    [23, 'evenning'],
  ])('greets at %i o’clock with "%s"', (hour, part) => {
    expect(greetingAt(hour).text).toBe(`app.home-page.sarvento.${part}`);
  });

  it('counts the stamps of the cards that are being filled, also of one without slots', () => {
    const card = (stamps: number, max?: number, more = {}) => ({
      enabled: true,
      stamps,
      template: { max },
      ...more,
    });
    const over = [
      card(8, 8, { completed: true }),
      card(2, 5, { expired: true }),
      card(1, 5, { enabled: false }),
    ];
    expect(stampProgress([card(3, 10), card(5, 8), card(1), ...over])).toEqual({
      stampsCollected: 9,
      stampsNeeded: 18,
    });
  });
});
