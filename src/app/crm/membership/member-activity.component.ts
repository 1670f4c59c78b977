import {
  Component,
  type OnDestroy,
  type OnInit,
  computed,
  effect,
  inject,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatFormFieldModule } from '@angular/material/form-field';
import dayjs from 'dayjs';
import type { Subscription } from 'rxjs';
import { SettingManager } from '../../core/config/setting-manager';
import { DirectoryContext } from '../../core/context/directory-context';
import { MemberContext } from '../../core/context/member-context';
import { RoutingService } from '../../core/routing/routing.service';
import { provideDateAdapter } from '../../ui/formatters/date-adapter';
import { ClassicDataService } from '../../ui/services/classic/classic-data.service';
import { screenParts } from '../../ui/widgets/screen-parts';
import { orderingPlace } from '../shell/ordering-place';
import { type Activity, ActivityCardComponent, type ActivityList } from './activity-card.component';

const ROWS_AT_ONCE = 15;

const typesOf = { transactions: ['earn', 'order'], redemptions: ['redeem'] };

/** What the member has earned and redeemed between two days. */
@Component({
  selector: 'app-member-activity',
  imports: [ActivityCardComponent, MatDatepickerModule, MatFormFieldModule, ReactiveFormsModule, screenParts],
  providers: [provideDateAdapter('DD/MM/YYYY')],
  host: { class: 'ui-card pb-0' },
  templateUrl: './member-activity.component.html',
})
export class MemberActivityComponent implements OnInit, OnDestroy {
  /** The member has asked for the list once more. */
  readonly asked = output();
  readonly failed = output<{ status?: number }>();

  private readonly context = inject(MemberContext);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly settingManager = inject(SettingManager);
  private readonly dataService = inject(ClassicDataService);
  private readonly routingService = inject(RoutingService);

  protected readonly options = {
    hideOrderNow: this.settingManager.get('crm.hideOrderNowButtonOnMembershipPage', false),
    showOfferName: this.settingManager.get('crm.showOfferNameOnRecord', false),
    showPoints: !!this.context.crm?.features?.includes('point'),
  };
  protected readonly tabs = [
    { list: 'transactions', title: 'crm.membership.transaction-page.transaction-history' },
    { list: 'redemptions', title: 'crm.membership.redemption-page.redemption-history' },
  ] as const;
  protected readonly list = signal<ActivityList>(
    this.settingManager.get('crm.useCombinedActivityView', false) ? 'combined' : 'transactions',
  );

  protected readonly now = dayjs().endOf('day').toDate();
  private startDate = dayjs().startOf('month').toDate();
  private endDate = this.now;
  protected readonly dateRangeSelector = new FormGroup({
    start: new FormControl(this.startDate, Validators.required),
    end: new FormControl(this.endDate, Validators.required),
  });

  protected readonly isLoading = signal(false);
  protected readonly hasFailed = signal(false);
  private readonly allActivity = signal<Activity[]>([]);
  private readonly entries = computed(() => {
    const list = this.list();
    return this.allActivity().filter(({ type = '' }) => list === 'combined' || typesOf[list].includes(type));
  });
  private readonly rowCount = linkedSignal({ source: this.entries, computation: () => ROWS_AT_ONCE });
  protected readonly rows = computed(() => this.entries().slice(0, this.rowCount()));
  private request?: Subscription;

  constructor() {
    // A long list drawn in one go would block a slow phone.
    effect((onCleanup) => {
      if (this.rowCount() >= this.entries().length) return;
      const timer = setTimeout(() => this.rowCount.update((count) => count + ROWS_AT_ONCE), 30);
      onCleanup(() => clearTimeout(timer));
    });
  }

  ngOnInit(): void {
    this.getHistory();
  }

  ngOnDestroy(): void {
    this.request?.unsubscribe();
  }

  protected handleDateSelect(): void {
    const { start, end } = this.dateRangeSelector.getRawValue();
    if (!start || !end) return;
    const isSame = dayjs(start).isSame(this.startDate, 'day') && dayjs(end).isSame(this.endDate, 'day');
    if (isSame && !this.hasFailed()) return;
    [this.startDate, this.endDate] = [start, end];
    this.askAgain();
  }

  /** A calendar that is closed after the first day would leave a field that doesn't fit the list. */
  protected showRange(): void {
    this.dateRangeSelector.setValue({ start: this.startDate, end: this.endDate });
  }

  protected askAgain(): void {
    this.asked.emit();
    this.getHistory();
  }

  protected orderNowClicked(): void {
    this.routingService.orderNowHandle({
      ...orderingPlace(this.directoryContext),
      brandId: this.context.brandId,
    });
  }

  private getHistory(): void {
    const range = { from: this.startDate.getTime(), to: dayjs(this.endDate).endOf('day').valueOf() };
    const params = { brandId: this.context.brandId, type: 'all', ...range, needOrder: true };
    this.request?.unsubscribe();
    this.isLoading.set(true);
    this.hasFailed.set(false);
    this.request = this.dataService
      .get<Activity[] | undefined>('/api/v1/crm/activity.json', params)
      .subscribe({
        next: (entries) => {
          this.isLoading.set(false);
          this.allActivity.set(entries ?? []);
        },
        error: (error) => {
          this.isLoading.set(false);
          this.hasFailed.set(true);
          this.failed.emit(error);
        },
      });
  }
}
