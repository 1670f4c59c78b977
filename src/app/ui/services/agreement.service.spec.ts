import { TestBed } from '@angular/core/testing';
import { AppContext } from '../../core/context/app-context';
import { DialogService } from '../../core/dialog/dialog.service';
import { PlatformService } from '../../core/platform/platform.service';
import { AgreementRecord, AgreementService } from './agreement.service';

const agreement = (fields: Partial<AgreementRecord> = {}): AgreementRecord => ({
  id: 2,
  enabled: true,
  passive: false,
  trigger: ['pay'],
  ...fields,
});

describe('AgreementService', () => {
  let service: AgreementService;
  const openAux = vi.fn();

  beforeEach(() => {
    openAux.mockReset();
    TestBed.configureTestingModule({
      providers: [
        { provide: AppContext, useValue: { brandId: 7 } },
        { provide: DialogService, useValue: { openAux } },
        { provide: PlatformService, useValue: { getMenuChannel: () => 'app' } },
      ],
    });
    service = TestBed.inject(AgreementService);
  });

  it.each<[boolean, string, Partial<AgreementRecord>, string?, string?]>([
    [true, 'of the moment', {}],
    [false, 'that is switched off', { enabled: false }],
    [false, 'of another moment', { trigger: ['register'] }],
    [false, 'of another channel', { channels: ['miniapp'] }],
    [true, 'of any mode', { modes: [] }, 'delivery'],
    [false, 'of another mode', { modes: ['takeaway'] }, 'delivery'],
    [true, 'of the store', { storeIds: [12] }, '', '12'],
    [false, 'of another store', { storeIds: [12] }, '', '13'],
    [false, 'with an empty list of stores', { storeIds: [] }, '', '13'],
  ])('answers %s for an agreement %s', (applies, _, fields, mode, storeId) => {
    expect(service.isAgreementValid(agreement(fields), 'pay', mode, storeId)).toBe(applies);
  });

  it('tells active, passive and ticked agreements apart', () => {
    const list = [
      agreement({ id: 1 }),
      agreement({ id: 2, passive: true }),
      agreement({ id: 3, passive: true, activeAccept: true }),
    ];
    const ids = (kind: 'active' | 'passive' | 'passiveTick' | null) =>
      service.agreementSorting('pay', kind, '', null, list).map(({ id }) => id);
    expect([ids('active'), ids('passive'), ids('passiveTick'), ids(null)]).toEqual([
      [1],
      [2],
      [3],
      [1, 2, 3],
    ]);
  });

  it('does not take the acceptance of agreement 12 for one of agreement 2', () => {
    service.rememberInTab(agreement({ id: 12, frequency: 'session' }), 'pay');
    const [two, twelve] = [
      agreement({ id: 2, frequency: 'session' }),
      agreement({ id: 12, frequency: 'session' }),
    ];
    const list = [two, twelve];
    expect(service.sessionSorting(list, 'pay')).toEqual([two, twelve]);
    expect(list).toEqual([two]);

    const other = [twelve];
    service.sessionSorting(other, 'register');
    expect(other).toEqual([twelve]);
  });

  it('asks nothing when there is nothing to accept', () => {
    const accepted = vi.fn();
    service.showListofAgreements('pay', [], accepted);
    expect(accepted).toHaveBeenCalledExactlyOnceWith();
    expect(openAux).not.toHaveBeenCalled();
  });

  it('hands on an acceptance, not a closed screen', () => {
    const accepted = vi.fn();
    service.showListofAgreements('pay', [agreement()], accepted);
    const answer = openAux.mock.calls[0][3];
    answer({ action: 'close' });
    expect(accepted).not.toHaveBeenCalled();
    answer({ action: 'accept', marketing: true });
    expect(accepted).toHaveBeenCalledExactlyOnceWith({ action: 'accept', marketing: true });
  });
});
