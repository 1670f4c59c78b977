import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type Owner, Owners } from './owners';

@Component({ template: '' })
class Screen {
  forgotten = 0;

  constructor() {
    inject(Owners).onEnd('person', () => this.forgotten++);
  }
}

describe('Owners', () => {
  it.each<[Owner, Owner[]]>([
    ['person', ['person', 'payment']],
    ['store', ['store', 'table', 'payment']],
    ['table', ['table']],
    ['order', ['order', 'payment']],
    ['payment', ['payment']],
  ])('ends with another %s what belongs to it and its parts, and no more', (owner, expected) => {
    const owners = TestBed.inject(Owners);
    const ended: Owner[] = [];
    TestBed.runInInjectionContext(() => {
      for (const each of ['person', 'store', 'table', 'order', 'payment'] as const)
        owners.onEnd(each, () => ended.push(each));
    });
    owners.begin(owner, 'a');
    expect(ended).toEqual(expected);
    owners.begin(owner, 'a');
    expect(ended).toEqual(expected);
    owners.begin(owner, 'b');
    owners.begin(owner);
    owners.begin(owner);
    expect(ended).toHaveLength(expected.length * 4);
  });

  it('forgets who listens with them', () => {
    const owners = TestBed.inject(Owners);
    const screen = TestBed.createComponent(Screen);
    owners.begin('person');
    screen.destroy();
    owners.begin('person');
    expect(screen.componentInstance.forgotten).toBe(1);
  });
});
