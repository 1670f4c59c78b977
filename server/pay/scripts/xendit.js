// @ts-check
import { isGoodCard, later, tokenOf } from './kit.js';

/**
 * The 3-D Secure card is answered twice: with the bank's page, and with what the guest did there.
 * @param {string} id
 * @param {number} amount
 * @param {import('../../../src/app/payment/gateways/xendit/xendit-script').XenditCallback} answer
 */
function authenticate(id, amount, answer) {
  if (!id.includes('_3220_')) return answer(null, { id, status: 'VERIFIED' });
  const page = `${location.origin}/api/demo/pay/xendit/verify?id=${id}&amount=${amount}`;
  addEventListener('message', function hear({ data }) {
    if (data?.id !== id) return;
    removeEventListener('message', hear);
    answer(null, { id, status: data.status });
  });
  answer(null, { id, status: 'IN_REVIEW', payer_authentication_url: page });
}

/** @type {import('../../../src/app/payment/gateways/xendit/xendit-script').XenditScript} */
const Xendit = {
  setPublishableKey() {},
  card: {
    async createToken(request, answer) {
      await later();
      const {
        card_number: number = '',
        card_exp_month: month = '',
        card_exp_year: year = '',
        card_cvn: cvc = '',
      } = request;
      if (!isGoodCard({ number, month, year, cvc })) answer({ message: 'Please check your card.' });
      else if (request.is_multiple_use) answer(null, { id: tokenOf(number), status: 'VALID' });
      else authenticate(tokenOf(number), request.amount, answer);
    },

    async createAuthentication({ token_id, amount }, answer) {
      await later();
      authenticate(token_id.replace(/^tok/, 'auth'), amount, answer);
    },
  },
};

Object.assign(window, { Xendit });
