import { outcomeOf } from './secure-outcome';

it.each([
  ['success', 'success'],
  ['{"error":"No <b>funds</b>","header":"Bank"}', { header: 'Bank', error: 'No <b>funds</b>' }],
  ['{"error":"No funds"}', { header: '', error: 'No funds' }],
  ['Success', undefined],
  ['"success"', undefined],
  ['{"header":"Bank","error":""}', undefined],
  ['null', undefined],
  [{ error: 'not a text' }, undefined],
])("the bank's message %j means %j", (message, outcome) => {
  expect(outcomeOf(message)).toEqual(outcome);
});
