import { ApplicationRef, DoBootstrap, NgModule, provideZoneChangeDetection } from '@angular/core';
import { BrowserModule } from '@angular/platform-browser';
import { AppComponent } from './app.component';
import { appProviders } from './app.providers';
import { CoreModule } from './core.module';

@NgModule({
  imports: [BrowserModule, CoreModule],
  providers: [provideZoneChangeDetection({ eventCoalescing: true, runCoalescing: true }), appProviders],
})
export class AppRootModule implements DoBootstrap {
  ngDoBootstrap(app: ApplicationRef): void {
    app.bootstrap(AppComponent);
  }
}
