import { NgModule, type Type, inject } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { LazyService } from '../../core/routing/lazy.service';
import { RoutingService } from '../../core/routing/routing.service';
import { CameraService } from '../camera.service';
import { ContainerService } from '../container.service';
import { LocationService } from '../location.service';
import { ShareService } from '../share.service';
import { NativeAppleSignInService } from './native-apple-sign-in.service';
import { NotificationService } from './notification.service';
import { TextToSpeechService } from './text-to-speech.service';

const roles: Record<string, Type<unknown> | (abstract new () => unknown)> = {
  AppleSignInService: NativeAppleSignInService,
  CameraService,
  ContainerService,
  LocationService,
  NotificationService,
  PlatformService,
  RoutingService,
  ShareService,
  TextToSpeechService,
};

/** Puts the shell's services under their role names, for code that can't name their classes. */
@NgModule()
export class NativeModule {
  constructor() {
    const registry = inject(LazyService);
    for (const [role, service] of Object.entries(roles)) registry.setService(role, inject(service));
  }
}
