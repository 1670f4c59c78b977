import { NgModule } from '@angular/core';
import { StoreCardComponent } from './stores/store-card.component';
import { StoreGridCardComponent } from './stores/store-grid-card.component';

const cards = [StoreCardComponent, StoreGridCardComponent];

/** The card of a store and the tile of a stall, for code that wants both. */
@NgModule({ imports: [...cards], exports: [...cards] })
export class StoreCardModule {}
