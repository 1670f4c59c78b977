import { Injectable } from '@angular/core';

/** Holds the place of a speaking phone in the registry. */
@Injectable({ providedIn: 'root' })
export class TextToSpeechService {}
