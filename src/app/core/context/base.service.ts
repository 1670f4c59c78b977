import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { ConfigService } from '../config/config.service';
import { RequestBuilder } from '../http/request-builder';
import { AppContext } from './app-context';

/** Base of the services that send requests. Each has a builder of its own, so requests never mix their fields. */
export abstract class BaseService {
  readonly context = inject(AppContext);
  readonly configs = inject(ConfigService);
  readonly http = inject(HttpClient);
  readonly requestBuilder = new RequestBuilder();
}
