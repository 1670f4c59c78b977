import { Injectable } from '@angular/core';
import { BaseService } from '../../../core/context/base.service';
import type { ItemDialogInput } from './item-dialog-input';

/** Values for an item dialog that is opened without an input of its own. */
@Injectable({ providedIn: 'root' })
export class CurrentEditDataService extends BaseService {
  currentEditItem?: ItemDialogInput | null;
  tableInfo?: unknown;
  scrollIndex?: number | null;
  searchInputValue?: string;

  clearCurrentEditItem(): void {
    this.currentEditItem = null;
  }

  clearTableInfo(): void {
    this.tableInfo = null;
  }

  clearScrollIndex(): void {
    this.scrollIndex = null;
  }

  clearSearchInputValue(): void {
    this.searchInputValue = '';
  }
}
