import { Directive, inject, signal } from '@angular/core';
import { ContainerService } from '../../device/container.service';
import { NativePlatformService } from '../../device/native/native-platform.service';
import { BasePage } from '../../ui/bases/base-page';

/** Base of the pages that talk to the phone shell. Its answers come from outside the zone, hence the signal. */
@Directive()
export abstract class ShellTestPage extends BasePage {
  protected readonly nativePlatformService = inject(NativePlatformService);
  protected readonly nativeContainerService = inject(ContainerService);

  readonly native = this.nativePlatformService.isNative();
  readonly channel = this.nativePlatformService.getChannel();
  readonly response = signal<unknown>(null);

  protected async echo(): Promise<void> {
    console.log('calling echo');
    const answer = await this.nativeContainerService.echo({ HELLO: 'WORLD', value: 'HELLOWORLD' });
    console.log('ECHO RESULT', answer);
    this.response.set(answer);
  }
}
