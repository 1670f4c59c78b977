import { randomUUID } from 'node:crypto';
import { ApiError, text, type Routes } from '../http';

/** Guests are known by their device: the same device gets the same session again. */
const guests = new Map<string, { id: string; sessionId: string; guest: true; method: 'device' }>();

export function guestOf(deviceId: string) {
  if (!deviceId) throw new ApiError(400, 'NO_DEVICE', 'The device id is missing.');
  const known = guests.get(deviceId);
  if (known) return known;
  const guest = { id: randomUUID(), sessionId: randomUUID(), guest: true, method: 'device' } as const;
  guests.set(deviceId, guest);
  return guest;
}

export const memberRoutes: Routes = {
  'POST /api/v1/store/devicelogin.json': ({ body }) => ({ data: guestOf(text(body['deviceId'])) }),
};
