import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OrderContext } from '../../core/context/order-context';

@Injectable({ providedIn: 'root' })
export class TableNoService {
  private readonly orderContext = inject(OrderContext);
  private readonly router = inject(Router);

  /** The guest tells or corrects the number of the table. The address names it, too: a reload and the next order go on from there. */
  nameTable(spot: string): Promise<boolean> {
    this.orderContext.nameTable(spot);
    return this.router.navigate([], {
      queryParams: { spot },
      queryParamsHandling: 'merge',
      replaceUrl: true,
    });
  }
}
