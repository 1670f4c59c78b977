import { Injectable } from '@angular/core';

export interface NutriGrade {
  grade: string;
  /** Sugar in percent. */
  value: number;
}

export interface GradedItem {
  nutriGrade?: NutriGrade | null;
}

export interface ScaleEntry {
  label: string;
  color: string;
}

/** The colours of the sugar grades, from little to much. */
@Injectable({ providedIn: 'root' })
export class NutriGradeService {
  readonly codedScale: readonly ScaleEntry[] = [
    { label: 'A', color: '#00803d' },
    { label: 'B', color: '#87bc25' },
    { label: 'C', color: '#f7a833' },
    { label: 'D', color: '#b71818' },
  ];

  getCodedScale(label: string): ScaleEntry | undefined {
    return this.codedScale.find((entry) => entry.label === label);
  }
}
