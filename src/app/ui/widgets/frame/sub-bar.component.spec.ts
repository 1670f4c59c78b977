import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RoutingService } from '../../../core/routing/routing.service';
import { SubBarComponent } from './sub-bar.component';

describe('SubBarComponent', () => {
  const inModal = {},
    onPage = { isAux: false };
  it.each([
    ['back', inModal, {}, 'close the top modal'],
    ['close', inModal, {}, 'close all modals'],
    ['back', onPage, {}, 'history back'],
    ['close', onPage, {}, 'history back'],
    ['close', inModal, { closeBackBehaviour: true, back: false }, 'close the top modal'],
    ['close', inModal, { customCloseLogic: true }, 'closed'],
    ['back', inModal, { listens: true }, 'backed'],
    ['close', inModal, { listens: true }, 'close all modals'],
  ])(
    '%s on %j with %j: %s',
    async (button, place, { listens, ...inputs }: Record<string, boolean>, outcome) => {
      const done: string[] = [];
      TestBed.configureTestingModule({
        providers: [
          provideTranslateService(),
          {
            provide: RoutingService,
            useValue: {
              isAux: () => place === inModal,
              leavePage: () => done.push('history back'),
              navigateCloseModal: () => done.push('close the top modal'),
              navigateCloseAllModal: () => done.push('close all modals'),
            },
          },
        ],
      });
      const fixture = TestBed.createComponent(SubBarComponent);
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      fixture.componentInstance.closed.subscribe(() => done.push('closed'));
      if (listens) fixture.componentInstance.backed.subscribe(() => done.push('backed'));
      await fixture.whenStable();
      (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(`.${button}-btn`)!.click();
      expect(done).toEqual([outcome]);
    },
  );
});
