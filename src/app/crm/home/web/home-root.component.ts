import { Component, OnInit, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { AppContext } from '../../../core/context/app-context';
import { RoutingService } from '../../../core/routing/routing.service';
import { HomeService } from '../home.service';

/** Holds the web's home pages, in the guest's language. */
@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  template: '<router-outlet />',
  host: { class: 'block h-full' },
})
export class HomeRootComponent implements OnInit {
  private readonly context = inject(AppContext);
  private readonly homeService = inject(HomeService);
  private readonly routingService = inject(RoutingService);
  private readonly translate = inject(TranslateService);

  ngOnInit(): void {
    const language = this.homeService.getLocale() || this.context.language;
    if (language) {
      this.translate.use(language);
      this.context.userLang = language;
    }
    this.routingService.dismissPreLoader();
  }
}
