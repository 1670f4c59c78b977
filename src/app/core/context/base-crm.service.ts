import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { ConfigService } from '../config/config.service';
import { RequestBuilder } from '../http/request-builder';
import { MemberContext } from './member-context';

/** Base of the services that send requests for the member side. */
export abstract class BaseCrmService {
  readonly context = inject(MemberContext);
  readonly configs = inject(ConfigService);
  readonly http = inject(HttpClient);
  readonly requestBuilder = new RequestBuilder();
}
