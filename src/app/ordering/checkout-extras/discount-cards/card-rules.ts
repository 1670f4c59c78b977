/*
 * Checks the text of discount cards: blank or badly started input, characters that are not
 * allowed, and numbers used twice. Each validator returns null for good input, or an object with
 * one error key set to true.
 */
import type { AbstractControl, ValidationErrors } from '@angular/forms';

function errorIf(isWrong: boolean, error: string): ValidationErrors | null {
  return isWrong ? { [error]: true } : null;
}

function textOf({ value }: AbstractControl): string {
  return String(value ?? '');
}

/**
 * Empty text fails as well as text made of spaces, since both trim to nothing.
 */
export function noWhiteSpaceValidatorOld(control: AbstractControl): ValidationErrors | null {
  return errorIf(!textOf(control).trim(), 'whitespace');
}

/** A space at the end passes: phone keyboards put one behind every suggested word. */
export function noWhiteSpaceValidator(control: AbstractControl): ValidationErrors | null {
  // "Ma. Luz Cruz " passes, " Luz" does not.
  return noWhiteSpaceValidatorOld(control) ?? errorIf(textOf(control).startsWith(' '), 'whitespace');
}

export function noEmojiAndOtherCharacters(control: AbstractControl): ValidationErrors | null {
  return errorIf(/[^a-zA-Z0-9\u4e00-\u9fa5\s.]/.test(textOf(control)), 'emojiAndOtherCharacters');
}

export function noNumberFromName(control: AbstractControl): ValidationErrors | null {
  // The slash and hyphen pass here, but a name also runs through noEmojiAndOtherCharacters, which
  // rejects both: "Ana-Luz" is invalid.
  return errorIf(/[^a-zA-Z\u4e00-\u9fa5\s./-]/.test(textOf(control)), 'nameHaveNumberCharacters');
}

/** For the form that holds the cards. */
export function cardIdValidator(form: AbstractControl): ValidationErrors | null {
  const numbers = (form.value as { cards: { number: string }[] }).cards.map(({ number }) => number);
  // Numbers are compared exactly, so "N0" and "n0" count as two. For "N0" and "N0" the set has
  // size 1 against 2 numbers, which is the error.
  return errorIf(new Set(numbers).size < numbers.length, 'idDuplicated');
}
