import { inject } from '@angular/core';
import type { Subscription } from 'rxjs';
import { AppContext } from '../../../core/context/app-context';
import { DirectoryContext } from '../../../core/context/directory-context';
import { OrderContext } from '../../../core/context/order-context';
import { DialogService } from '../../../core/dialog/dialog.service';
import { DataService } from '../../../core/http/data.service';
import { Store } from '../../../model/store/store';
import type { Article } from '../store-info/store-info.component';
import { MenuState } from './menu-state';

interface EntryArticle extends Article {
  trigger?: string | string[] | null;
  /** Codes of menu periods; null for any time. */
  periods?: string[] | null;
}

/** What the brand wants guests to read when they enter a store. */
export class EntryArticles {
  private readonly context = inject(AppContext);
  private readonly orderContext = inject(OrderContext);
  private readonly directoryContext = inject(DirectoryContext);
  private readonly dataService = inject(DataService);
  private readonly dialogService = inject(DialogService);
  private readonly state = inject(MenuState);
  private askedFor?: Subscription;

  /** Once for each load of the menu, however often it is asked to. */
  open(load = this.state.load): void {
    if (load.closed || this.askedFor === load) return;
    this.askedFor = load;
    const show = (articles: EntryArticle[] | null): void => {
      if (!articles?.length) return;
      if (this.state.groupMode) this.state.restaurantInfo = articles;
      const chosen = articles.filter((article) => this.isForEntry(article));
      if (chosen.length) this.dialogService.openAux('directory/article', { articles: chosen });
    };
    const query = { brandId: this.context.brandId ?? this.state.view.navParams.get('brandId') };
    load.add(
      this.dataService
        .get<EntryArticle[] | null>('/api/v1/store/article.json', query, true)
        .subscribe({ next: show, error: (error: unknown) => console.warn('No articles', error) }),
    );
  }

  private isForEntry({ trigger, periods }: EntryArticle): boolean {
    const { store } = this.orderContext;
    if (!store || !trigger?.includes('enter-menu')) return false;
    const now = Store.checkTimeWithinPeriods(store, this.directoryContext.getTime());
    return !periods || now.some(({ code }) => periods.includes(code));
  }
}
