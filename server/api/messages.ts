import { ApiError, type ApiRequest, type Routes, text } from '../http';
import { picture } from '../pictures';
import { requireMember } from './members';

const daysAgo = (days: number) => Date.now() - days * 24 * 60 * 60 * 1000;

const notices = () => [
  {
    id: 6040,
    title: 'Noodle week',
    subtitle: 'Double points on every bowl of noodles, in all of our restaurants, until Sunday',
    start: daysAgo(1),
    create: daysAgo(3),
    images: { default: picture('🥟🍜🍤', 'd3e6f5') },
    body: 'Every bowl earns double points.\nSee <a href="https://www.forkly.example/offers" target="_blank">all offers</a>.',
  },
  {
    id: 6041,
    title: 'Holiday hours',
    subtitle: 'We close earlier on public holidays',
    create: daysAgo(6),
    body: 'On public holidays our kitchens close at 8 pm.\nThank you for your understanding.',
  },
];

function messages(request: ApiRequest) {
  if (text(requireMember(request).email).startsWith('expired')) return [];
  return [
    { id: 6051, type: 'order', title: '', create: daysAgo(2), body: 'Your order is ready for pickup.' },
    {
      id: 6050,
      title: 'Welcome to Forkly',
      subtitle: 'Your membership has begun',
      create: daysAgo(60),
      body: 'Every dollar earns you a point.\nEnjoy!',
    },
  ];
}

function entryOf(entries: { id: number }[], { params }: ApiRequest) {
  const data = entries.find(({ id }) => id === Number(params['id']));
  if (!data) throw new ApiError(410, 'NO_MESSAGE', 'This message is no longer there.');
  return { data };
}

export const messageRoutes: Routes = {
  /** The brand's news. Answers with a list: `id`, `title`, `body`, `create` and `images`. */
  // A list need not carry the bodies.
  'GET /api/v1/crm/notice.json': () => ({
    data: notices().map((notice) => (notice.id === 6041 ? { ...notice, body: undefined } : notice)),
  }),
  /** One of the news with its text. Answers with one of that list. */
  'GET /api/v1/crm/notice/{id}.json': (request) => entryOf(notices(), request),
  /** The member's messages. Answers with a list: `id`, `title`, `body`, `create` and `images`. */
  'GET /api/v1/crm/message.json': (request) => ({ data: messages(request) }),
  /** A message with its text. Answers with one of that list. */
  'GET /api/v1/crm/message/{id}.json': (request) => entryOf(messages(request), request),

  /** Sends the contact form. */
  'POST /api/v1/crm/email/customerservice.json': ({ body }) => {
    if (!text(body['brandId'])) throw new ApiError(400, 'NO_BRAND', 'The brand is missing.');
    return { data: { success: true } };
  },
};
