import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

/** Carries a newly chosen table or room number to the page header. Who listens later misses it. */
@Injectable({ providedIn: 'root' })
export class TableNoService {
  private readonly numbers = new Subject<{ text: string | null | undefined }>();

  sendTableNo(text: string | null | undefined): void {
    this.numbers.next({ text });
  }

  getTableNo(): Observable<{ text: string | null | undefined }> {
    return this.numbers.asObservable();
  }
}
