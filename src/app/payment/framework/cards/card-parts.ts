import { MatSlideToggle } from '@angular/material/slide-toggle';
import { screenParts } from '../../../ui/widgets/screen-parts';
import { GuestInfoComponent } from '../guest/guest-info.component';
import { CardsTokenComponent } from './cards-token.component';
import { GatewayTroubleComponent } from './gateway-trouble.component';
import { SaveCardComponent } from './save-card.component';

/** What a gateway's card form is made of. */
export const cardParts = [
  CardsTokenComponent,
  GatewayTroubleComponent,
  GuestInfoComponent,
  MatSlideToggle,
  SaveCardComponent,
  screenParts,
];
