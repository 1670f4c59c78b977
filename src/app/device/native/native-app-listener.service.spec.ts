import { TestBed } from '@angular/core/testing';
import { type AppListener, NativeAppListenerService } from './native-app-listener.service';

it('tells every listener, whichever instance it came to, and never gives an id twice', () => {
  const hub = TestBed.inject(NativeAppListenerService);
  const other = TestBed.runInInjectionContext(() => new NativeAppListenerService());
  const told: string[] = [];
  const page = (name: string): AppListener => ({ onAppHomePage: () => told.push(name) });
  const first = hub.setAppLinkListener(page('first'));
  hub.unsubscribe(first);
  const second = other.setAppLinkListener(page('second'));
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  hub.unsubscribe(first);
  hub.unsubscribe();
  hub.fireAppHomePage();
  expect(told).toEqual(['second']);
  expect(second).toBeGreaterThan(first);
  hub.unsubscribe(second);
});
