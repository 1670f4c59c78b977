import { ErrorHandler, NgModule } from '@angular/core';
import { AppErrorHandler } from './core/dialog/app-error-handler';

/** Sends every error that nobody caught to the one handler that reports it and tells the guest. */
@NgModule({ providers: [{ provide: ErrorHandler, useExisting: AppErrorHandler }] })
export class CoreModule {}
