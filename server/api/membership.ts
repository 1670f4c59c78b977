import { type Account, removeAccount } from '../data/accounts';
import { activityOf, pointBatchesOf } from '../data/loyalty';
import { ApiError, Reply, Upload, text, type Routes } from '../http';
import { logout, requireAccount } from './members';

/** By member id. */
const portraits = new Map<string, Upload>();

const PRIVILEGES = `<!doctype html><html lang="en"><meta name="viewport" content="width=device-width">
<title>Member privileges</title><body style="font: 16px/1.5 sans-serif; margin: 24px">
<h1>Member privileges</h1><ul><li>Member prices on every menu</li><li>A treat on your birthday</li>
<li>The first table on busy nights</li></ul></body></html>`;

const deleteFlowOf = ({ password, seed }: Account) => (password && seed !== 'expired' ? 'password' : 'code');

export const membershipRoutes: Routes = {
  /** What the member has earned and spent in points. Answers with a list: `type` ("earn", "redeem"), `create`, `amount`, `points` and `store`. */
  'GET /api/v1/crm/activity.json': (request) => {
    const [from, to] = [Number(request.query.get('from')), Number(request.query.get('to') ?? Infinity)];
    const all = activityOf(requireAccount(request).member);
    return { data: all.filter(({ create }) => create >= from && create <= to) };
  },

  /** When the member's points expire. Answers with a list: `type`, `balance` and `expire`. */
  'GET /api/v2/loyalty/points.json': (request) => ({ data: pointBatchesOf(requireAccount(request).member) }),

  /** The member's new picture. Answers with `url`. */
  'POST /api/v1/crm/image.json': (request) => {
    const { member } = requireAccount(request);
    const picture = request.body['data'];
    if (!(picture instanceof Upload) || !/^image\/(png|jpeg|webp)$/.test(picture.type))
      throw new ApiError(400, 'NO_PICTURE', 'Please send a JPEG, PNG or WebP picture.');
    portraits.set(member.id, picture);
    const url = `/api/demo/portraits/${member.id}?at=${Date.now()}`;
    member['images'] = { default: { url } };
    return { data: { url } };
  },

  'GET /api/demo/portraits/{id}': ({ params }) => {
    const picture = portraits.get(text(params['id']));
    if (!picture) throw new ApiError(404, 'NO_PICTURE', 'This member has no picture.');
    return new Reply(picture.bytes, { 'content-type': picture.type });
  },

  'GET /api/demo/privileges': () => Reply.page(PRIVILEGES),

  /** How the member confirms that the account is to be deleted. Answers with {@link AccountCheck}. */
  'GET /api/v1/login/check.json': (request) => ({
    data: { deleteFlow: deleteFlowOf(requireAccount(request)) },
  }),

  /** Deletes the member's account. */
  'PUT /api/v1/menu/account.json': (request) => {
    const account = requireAccount(request);
    const { action, memberId, password } = request.body;
    if (text(memberId) !== account.member.id)
      throw new ApiError(403, 'FOREIGN_ACCOUNT', 'This account belongs to somebody else.');
    const valid = deleteFlowOf(account) === 'code' || password === account.password;
    if (action === 'validate') return { data: { valid } };
    if (action !== 'delete') throw new ApiError(400, 'UNKNOWN_ACTION', 'This action does not exist.');
    if (!valid) throw new ApiError(403, 'WRONG_PASSWORD', 'The password is not correct.');
    logout(request);
    removeAccount(account);
    return { data: { success: true } };
  },
};
