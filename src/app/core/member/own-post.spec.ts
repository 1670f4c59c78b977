import { TestBed } from '@angular/core/testing';
import { startCore } from '../../../testing/core';
import type { Member } from '../../model/member/member';
import { MemberContext } from '../context/member-context';
import { SubscribeService } from '../events/subscribe.service';
import { OwnPost } from './own-post';

const ana = (sessionId: string) => ({ id: 7, sessionId }) as Member;
const ben = (sessionId: string) => ({ id: 8, sessionId }) as Member;

/** An order of Ana's; each request is answered in turn. */
function start() {
  const { http } = startCore({ groupId: 1, brandId: 10, seed: 'seed' });
  const members = TestBed.inject(MemberContext);
  members.setMember(ana('ana'));
  const heard = vi.fn();
  const host = (sessionId: string) =>
    TestBed.inject(SubscribeService).next('sdkMemberContext', { sessionId });
  const find = (path: string) =>
    http
      .match(({ url }) => url.endsWith(path))
      .map((request) => ({
        request,
        sid: request.request.headers.get('sid'),
        body: JSON.parse((request.request.body as string) || 'null') as object | null,
      }));
  return {
    host,
    heard,
    members,
    post: (waits = () => {}) => {
      const order = TestBed.inject(OwnPost).post('/order.json', {
        uuid: 'u',
        session: members.member?.sessionId,
      });
      waits();
      order.subscribe({
        next: () => heard('taken'),
        error: ({ status }: { status: number }) => heard(status),
      });
    },
    posts: () => find('/order.json'),
    asked: () => find('/crm/member.json').map(({ request }) => request),
  };
}

const EXPIRED = { status: 401, statusText: 'Expired' };

const SENT = ['new', { uuid: 'u', session: 'new' }];

it.each([
  ['goes out once it is clear that they are the same', ana, SENT, 'taken'],
  ['goes out where the backend names another of their sessions', () => ana('latest'), SENT, 'taken'],
  ["stays here when it is another member's", ben, undefined, 400],
] as const)('an order under a session that a host has just told %s', (_, who, sent, outcome) => {
  const { host, heard, post, posts, asked } = start();
  host('first');
  post();
  const [first] = asked();
  // A host repeats itself, and may think better of it.
  for (const session of ['new', 'new']) host(session);
  first.flush({ data: who('first') });
  expect(posts()).toEqual([]);
  const [second] = asked();
  second.flush({ data: who('new') });
  const [order] = posts();
  expect(order && [order.sid, order.body]).toEqual(sent);
  order?.request.flush({ data: {} });
  expect(heard.mock.calls).toEqual([[outcome]]);
});

it('an order that has waited goes out under no session that a host has told meanwhile of another member', () => {
  const { host, heard, post, posts, asked } = start();
  post(() => host('new'));
  expect(posts()).toEqual([]);
  asked()[0].flush({ data: ben('new') });
  expect([posts(), heard.mock.calls]).toEqual([[], [[400]]]);
});

it.each<[string, (members: MemberContext) => void, string[]]>([
  ['the same member has another by now', (members) => members.setMember(ana('new')), ['ana', 'new']],
  ['another member is here by now', (members) => members.setMember(ben('ben')), ['ana']],
  ['nobody is here any more', (members) => members.endSession(), ['ana']],
])(
  'an order whose session is refused goes out once more, and no third time, only if %s',
  (_, change, sent) => {
    const { heard, members, post, posts } = start();
    post();
    const sids: unknown[] = [];
    for (let found = posts(); found.length; found = posts()) {
      const [{ request, sid, body }] = found;
      sids.push(sid);
      expect(body).toEqual({ uuid: 'u', session: sid });
      change(members);
      request.flush({}, EXPIRED);
    }
    expect(sids).toEqual(sent);
    expect(heard).toHaveBeenCalledOnce();
  },
);
