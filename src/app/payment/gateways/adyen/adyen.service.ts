import { Injectable, signal } from '@angular/core';
import { BehaviorSubject, type Subscription } from 'rxjs';
import type { DialogService } from '../../../core/dialog/dialog.service';
import type { PaymentConfig } from '../../../model/order/payment';
import type { PaymentStarted } from '../../framework/base/host-contract';
import type { AdyenAction, DropIn } from './adyen-sdk';

export interface AdyenConfig extends PaymentConfig {
  /** Of the SDK. */
  version?: string;
  jsIntegrity?: string;
  cssIntegrity?: string;
  /** Without it, `key` is the origin key. */
  clientKey?: string;
  /** The account is live; when absent, the app's profile decides. */
  isPrd?: boolean;
}

export interface AdyenDialogInput {
  paymentConfig: AdyenConfig;
  postOrder: PaymentStarted;
  /** The calculated top-up; else it is the order that is paid. */
  topUp?: object | null;
  /** The one whose progress overlay the host has shown. */
  dialogService: DialogService;
}

/** Links the payment component, which hears the backend's answers, with the drop-in in its dialog. */
@Injectable({ providedIn: 'root' })
export class AdyenService {
  /** The dialog can be closed. Not while the drop-in runs an action. */
  readonly adyenShowBackIcon = signal(true);

  private readonly isSdkLoaded = new BehaviorSubject(false);
  private dropin?: DropIn;
  private verifyUrl?: string;

  setAdyenFrom(dropin: DropIn): void {
    this.dropin = dropin;
  }

  clearAdyenFrom(): void {
    this.dropin = undefined;
  }

  setVerifyUrl(address: string): void {
    this.verifyUrl = address;
  }

  getVerifyUrl(): string | undefined {
    return this.verifyUrl;
  }

  clearVerifyUrl(): void {
    this.verifyUrl = undefined;
  }

  setStartInitAdyenForm(isLoaded: boolean): void {
    this.isSdkLoaded.next(isLoaded);
  }

  /** The callback hears at once whether the SDK is there, and of every change. */
  startInitAdyenFormSub$_(callback: (isLoaded: boolean) => void): Subscription {
    return this.isSdkLoaded.subscribe(callback);
  }

  /** The guest has not left the dialog. */
  hasDropIn(): boolean {
    return !!this.dropin;
  }

  updateFormStatus(action: AdyenAction | undefined): void {
    if (!action || !this.dropin) return;
    this.dropin.handleAction(action);
    this.adyenShowBackIcon.set(false);
  }

  /** The guest may try again, or leave. */
  makeReady(): void {
    this.dropin?.setStatus('ready');
    this.adyenShowBackIcon.set(true);
  }

  clear(): void {
    this.clearAdyenFrom();
    this.clearVerifyUrl();
  }
}
