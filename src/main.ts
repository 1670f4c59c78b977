import { platformBrowser } from '@angular/platform-browser';
import { AppRootModule } from './app/app-root.module';
import { takeAddressKeys } from './app/core/storage/address-keys';

// A page with start hooks of its own, or with live reload, has not done it yet.
takeAddressKeys();

platformBrowser()
  .bootstrapModule(AppRootModule)
  .catch((error: unknown) => console.error(error));
