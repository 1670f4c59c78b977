import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { PlatformService } from '../../../core/platform/platform.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { AgreementComponent } from './agreement.component';

describe('AgreementComponent', () => {
  const submitAuxDialog = vi.fn();
  const navigateCloseModal = vi.fn();

  function create(autoClose = true) {
    const text = (id: number) => ({ id, mime: 'text/html', body: `Body ${id}`, frequency: 'session' });
    const list = [text(1), { id: 2, mime: 'application/pdf', url: 'https://a.example/b.pdf' }, text(3)];
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AppContext, useValue: { brandId: 7, brand: { name: 'Brand' } } },
        { provide: DialogService, useValue: { submitAuxDialog } },
        { provide: PlatformService, useValue: { isAliApp: () => false } },
        {
          provide: RoutingService,
          useValue: {
            navigateCloseModal,
            getAuxInput: () => ({ list, needAccept: true, trigger: 'pay' }),
            getAuxProfile: () => ({ extras: { autoClose } }),
          },
        },
      ],
    });
    const fixture = TestBed.createComponent(AgreementComponent);
    const element: HTMLElement = fixture.nativeElement;
    fixture.detectChanges();
    return {
      element,
      accept: () => element.querySelector<HTMLElement>('.accept-btn')?.click(),
      set: (name: string, value: unknown) => {
        fixture.componentRef.setInput(name, value);
        fixture.detectChanges();
      },
      component: fixture.componentInstance,
    };
  }

  beforeEach(() => vi.clearAllMocks());

  it('asks for one agreement after the other and remembers those of the session', () => {
    const { element, accept } = create();
    expect(element.textContent).toContain('Body 1');
    accept();
    expect(element.querySelector('iframe')?.src).toBe('https://a.example/b.pdf#toolbar=0');
    accept();
    expect(element.querySelector('iframe')).toBeNull();
    expect(submitAuxDialog).not.toHaveBeenCalled();
    accept();
    expect(submitAuxDialog).toHaveBeenCalledExactlyOnceWith({ action: 'accept', marketing: undefined }, true);
    expect(sessionStorage.getItem('7-agreement')).toBe('["1-pay","3-pay"]');
  });

  it('steps back, and closes without an answer from the first agreement', () => {
    const { element, accept, set } = create();
    accept();
    set('backs', 1);
    expect(element.textContent).toContain('Body 1');
    expect(navigateCloseModal).not.toHaveBeenCalled();
    set('backs', 2);
    expect(navigateCloseModal).toHaveBeenCalledOnce();
    expect(submitAuxDialog).not.toHaveBeenCalled();
  });

  it('leads back to what lies beneath when it is declined', () => {
    const { set } = create();
    set('close', true);
    expect(navigateCloseModal).toHaveBeenCalledOnce();
    expect(submitAuxDialog).not.toHaveBeenCalled();
  });

  it('answers the host that closes it', () => {
    const { component, set } = create(false);
    set('close', true);
    expect(submitAuxDialog).toHaveBeenCalledExactlyOnceWith({ action: 'close' }, false);
    expect(component.close()).toBe(false);
  });
});
