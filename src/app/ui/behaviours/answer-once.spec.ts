import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { startCore } from '../../../testing/core';
import { RoutingService } from '../../core/routing/routing.service';
import { AnswerOnce } from './answer-once';

function openDialog(callback: () => void) {
  startCore();
  const profile = { id: 1, input: { callback }, extras: { autoClose: false } };
  vi.spyOn(TestBed.inject(RoutingService), 'getAuxProfile').mockReturnValue(profile);
  const show = (id: number) => {
    profile.id = id;
    return TestBed.inject(Router).navigateByUrl(`/?modal=${id}`);
  };
  return { answer: TestBed.runInInjectionContext(() => new AnswerOnce()), show };
}

it('drops a second answer until the guest is back in the dialog', async () => {
  const heard = vi.fn();
  const { answer, show } = openDialog(heard);
  answer.give('first');
  answer.give('double tap');
  await show(2);
  answer.give('from below');
  await show(1);
  answer.give('second');
  expect(heard.mock.calls.flat()).toEqual(['first', 'second']);
});

it('answers again after the opener has refused', () => {
  const heard = vi.fn().mockImplementationOnce(() => {
    throw new Error('points-not-enough');
  });
  const { answer } = openDialog(heard);
  expect(() => answer.give()).toThrow('points-not-enough');
  answer.give();
  expect(heard).toHaveBeenCalledTimes(2);
});
