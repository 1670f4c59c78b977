import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Observable, Subject } from 'rxjs';
import { OrderContext } from '../../core/context/order-context';

/** Carries a newly chosen table or room number to the page header. Who listens later misses it. */
@Injectable({ providedIn: 'root' })
export class TableNoService {
  private readonly orderContext = inject(OrderContext);
  private readonly router = inject(Router);
  private readonly numbers = new Subject<{ text: string | null | undefined }>();

  /** The guest tells or corrects the number of the table. The address names it, too: a reload and the next order go on from there. */
  nameTable(spot: string): Promise<boolean> {
    this.orderContext.nameTable(spot);
    this.sendTableNo(spot);
    return this.router.navigate([], {
      queryParams: { spot },
      queryParamsHandling: 'merge',
      replaceUrl: true,
    });
  }

  sendTableNo(text: string | null | undefined): void {
    this.numbers.next({ text });
  }

  getTableNo(): Observable<{ text: string | null | undefined }> {
    return this.numbers.asObservable();
  }
}
