import { NgModule, provideZoneChangeDetection } from '@angular/core';
import { appProviders } from './app.providers';
import { CoreModule } from './core.module';

/** What the root component and all pages find in the injector. */
@NgModule({
  imports: [CoreModule],
  providers: [provideZoneChangeDetection({ eventCoalescing: true, runCoalescing: true }), appProviders],
})
export class AppRootModule {}
