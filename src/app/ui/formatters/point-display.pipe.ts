import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** "120  points". Impure, like all formatters that translate, to follow the guest's choice of language. */
@Pipe({ name: 'pointDisplay', pure: false })
export class PointDisplayPipe implements PipeTransform {
  private readonly translator = inject(TranslateService);

  transform(points: number | string | null | undefined): string {
    return `${points || 0}  ${this.translator.instant('byod.components.item-card.points')}`;
  }
}
