import { importProvidersFrom } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app.component';
import { AppRootModule } from './app/app-root.module';
import { askFirstPictures } from './app/core/start/first-pictures';
import { takeAddressKeys } from './app/core/storage/address-keys';

// A page with start hooks of its own, or with live reload, has not done it yet.
takeAddressKeys();
void askFirstPictures();

bootstrapApplication(AppComponent, { providers: [importProvidersFrom(AppRootModule)] }).catch(
  (error: unknown) => console.error(error),
);
