import { Injectable, inject, signal } from '@angular/core';
import { distinctUntilChanged, firstValueFrom, map } from 'rxjs';
import { ConfigService } from '../../core/config/config.service';
import { DirectoryContext } from '../../core/context/directory-context';
import type { Address } from '../../model/member/member-records';
import { DirectoryContextManager } from '../directory-context-manager';
import { DirectoryService } from '../directory.service';

/** What tells one address from another. Another floor of the same house is another address. */
const PLACE = ['street', 'line', 'floor', 'unit', 'latitude', 'longitude'];

export function isSamePlace(one: object, other: object, fields: readonly string[] = PLACE): boolean {
  const text = (address: object, field: string) => String((address as Record<string, unknown>)[field] ?? '');
  return fields.every((field) => text(one, field) === text(other, field));
}

/** The delivery addresses of whoever uses the app now, the same for every screen that shows them. */
@Injectable({ providedIn: 'root' })
export class SavedAddresses {
  private readonly configService = inject(ConfigService);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly directoryContextManager = inject(DirectoryContextManager);
  private readonly directoryService = inject(DirectoryService);

  private readonly known = signal<Address[] | null>(null);
  /** Null until they have come. */
  readonly list = this.known.asReadonly();
  readonly session$ = this.directoryContext.listen('sessionId').pipe(
    map(() => this.configService.getSessionId()),
    distinctUntilChanged(),
  );

  /** A change has been sent since the list was read. Its answer may be lost, and the request cache knows nothing of it. */
  isBehind = false;

  private asked = 0;

  constructor() {
    this.session$.subscribe(() => {
      this.asked++;
      this.show(null);
    });
  }

  async load(useCache: boolean): Promise<void> {
    const asked = ++this.asked;
    const isSameSession = this.directoryContext.lastSid === this.configService.getSessionId();
    const addresses = await firstValueFrom(
      this.directoryService.getSavedAddress(useCache && isSameSession && !this.isBehind),
    );
    if (asked !== this.asked) return;
    this.isBehind = false;
    this.directoryContextManager.updateLastSid();
    this.show(addresses);
  }

  /** The address with these fields, if it is saved: maybe by a request whose answer was lost. */
  async find(fields: object): Promise<Address | undefined> {
    if (this.isBehind) await this.load(false);
    return this.known()?.find((other) => isSamePlace(other, fields, Object.keys(fields)));
  }

  /** With an id it replaces that address. */
  async save(fields: Partial<Address>, id?: number): Promise<Address> {
    const { directoryService } = this;
    const session = this.configService.getSessionId();
    const saving = id ? directoryService.editAddress(fields, id) : directoryService.saveAddress(fields);
    const stored = await firstValueFrom(saving).finally(() => (this.isBehind = true));
    if (!stored?.id) throw new Error('The address was not saved');
    const address = { ...fields, ...stored } as Address;
    // Every answer is given the session id; an address is stored on the device, and sent again.
    delete (address as { sessionId?: string }).sessionId;
    this.change(session, (others) => [...others.filter((other) => other.id !== address.id), address]);
    return address;
  }

  async remove(id: number): Promise<void> {
    const session = this.configService.getSessionId();
    try {
      await firstValueFrom(this.directoryService.deleteAddress(id)).finally(() => (this.isBehind = true));
    } catch (error) {
      await this.load(false);
      if (this.known()?.some((address) => address.id === id)) throw error;
    }
    this.directoryContext.forgetAddress(id);
    this.change(session, (others) => others.filter((other) => other.id !== id));
  }

  /** The change has happened, so it shows even when the list can't be fetched again. */
  private change(session: unknown, apply: (addresses: Address[]) => Address[]): void {
    if (session !== this.configService.getSessionId()) return;
    this.show(apply(this.known() ?? []));
    this.load(false).catch((error: unknown) => console.warn('The addresses were not refreshed', error));
  }

  private show(addresses: Address[] | null): void {
    this.directoryContext.savedAddresses = addresses ?? [];
    this.known.set(addresses);
  }
}
