import { text, type Routes } from '../http';
import { requireMember } from './members';

const WELCOME_OFFER = {
  id: 301,
  name: 'A free drink',
  reward: { id: 31, name: 'A free drink', discount: { id: 3 } },
};

export const loyaltyRoutes: Routes = {
  'POST /api/v1/reward/offer.json': (request) => {
    requireMember(request);
    const known = text(request.body['code']).toUpperCase() === 'FREEDRINK';
    return { data: known ? [WELCOME_OFFER] : [] };
  },

  'GET /api/v1/crm/offer.json': (request) => {
    requireMember(request);
    return { data: [] };
  },

  'POST /api/v1/crm/pushregister.json': ({ body }) => ({ data: { token: text(body['token']) } }),
};
