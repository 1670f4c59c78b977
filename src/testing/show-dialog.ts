/*
 * Shows a dialog as if it had been opened by a route: the routing service's lookups are replaced
 * by one fixed profile before the component is created, so the dialog finds its input and callback
 * from the start. `click` and `type` redraw after they act.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { AuxInput } from '../app/core/routing/modal-stack';
import { RoutingService } from '../app/core/routing/routing.service';
import type { Json } from '../app/model/data';

/** Draws a routed dialog whose opener leaves it open; `answers` collects what it answers. */
export function showDialog<T>(dialog: Type<T>, input: AuxInput = {}, inputs: Json = {}) {
  const answers: AuxInput[] = [];
  // Bound, because `push` needs its array when called on its own. The callback is set last and
  // replaces one in `input`; each argument it gets becomes an entry.
  const profile = { input: { ...input, callback: answers.push.bind(answers) }, extras: { autoClose: false } };
  const routing = TestBed.inject(RoutingService);
  vi.spyOn(routing, 'getAuxProfile').mockReturnValue(profile);
  vi.spyOn(routing, 'getAuxInput').mockReturnValue(profile.input);
  const fixture = TestBed.createComponent(dialog);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const host = fixture.nativeElement as HTMLElement;
  const all = <E extends HTMLElement = HTMLElement>(selector: string) => [
    ...host.querySelectorAll<E>(selector),
  ];
  const click = (button?: HTMLElement) => {
    button!.click();
    fixture.detectChanges();
  };
  const type = (field: HTMLElement, value: string) => {
    // Setting `value` by script fires no event, so the one that form bindings listen to is sent by
    // hand.
    Object.assign(field, { value }).dispatchEvent(new Event('input'));
    fixture.detectChanges();
  };
  return { dialog: fixture.componentInstance, fixture, answers, all, click, type };
}
