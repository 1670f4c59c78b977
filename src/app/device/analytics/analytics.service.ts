import { Injectable } from '@angular/core';
import { NativeAnalyticsService } from './native-analytics.service';
import { WebAnalytics } from './web-analytics';

export type { TrackedGroup, TrackedItem, TrackedLine, TrackedOrder } from './tracked-records';

/** What everyone asks for. The shell's form serves a plain browser too; bound here, it loads with the first page that needs it. */
@Injectable({ providedIn: 'root', useExisting: NativeAnalyticsService })
export abstract class AnalyticsService extends WebAnalytics {}
