import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../../../ui/widgets/pictures/icon.component';
import { GuestInfoComponent } from '../guest/guest-info.component';
import { CardsTokenComponent } from './cards-token.component';
import { GatewayTroubleComponent } from './gateway-trouble.component';

/** What a gateway's card form is made of. */
export const cardParts = [
  CardsTokenComponent,
  GatewayTroubleComponent,
  GuestInfoComponent,
  IconComponent,
  MatCheckbox,
  MatSlideToggle,
  TranslatePipe,
];
