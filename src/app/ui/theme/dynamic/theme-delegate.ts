import { EventEmitter } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import type { ThemeData, ThemeSpec } from './theme-spec';

export interface ThemeCaller {
  spec?: ThemeSpec;
}

export interface ThemeEvent {
  caller: ThemeCaller;
  action: string;
  data: ThemeData;
}

const ANY = 'any';

/**
 * The event bus of one themable page: an event reaches those who listen to its component, node name and action. Events
 * that nobody listens to yet are lost, and subscribing to the delegate itself gives nothing.
 */
export class ThemeDelegate extends EventEmitter<ThemeEvent> {
  readonly SUBJECTS = new Map<string, Subject<ThemeEvent>>();

  listen(
    action: string,
    component: string,
    name = ANY,
    callback?: (event: ThemeEvent) => void,
  ): Observable<ThemeEvent> {
    const key = `${component}.${name}.${action}`;
    const stream = this.SUBJECTS.get(key) ?? new Subject<ThemeEvent>();
    this.SUBJECTS.set(key, stream);
    if (callback) stream.subscribe(callback);
    return stream;
  }

  override emit(event: ThemeEvent): void {
    const { component, name } = event?.caller?.spec ?? {};
    if (!component || !event.action || !event.data) {
      console.log('invalid event');
      return;
    }
    for (const node of [name, ANY]) this.SUBJECTS.get(`${component}.${node}.${event.action}`)?.next(event);
  }

  emitAction(caller: ThemeCaller, action: string, data: ThemeData): void {
    this.emit({ caller, action, data });
  }
}
