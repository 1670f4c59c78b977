import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

const shared = [CommonModule, TranslatePipe];

/** What the templates of the ordering feature and of its item dialogs have in common. */
@NgModule({ imports: shared, exports: shared })
export class OrderingCommonModule {}
