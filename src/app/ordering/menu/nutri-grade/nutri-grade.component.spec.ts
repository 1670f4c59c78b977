import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NutriGradeComponent } from './nutri-grade.component';

describe('NutriGradeComponent', () => {
  it.each([
    ['the letter and the sugar', 'simplified', { grade: 'A', value: 0 }, /^A ?0%/],
    ['a letter that is not on the scale', 'simplified', { grade: 'X', value: 3 }, /^X ?3%/],
    ['what a topping adds', 'topping', { grade: 'B', value: 4 }, /^\+4%/],
    ['the whole scale', 'full-horizontal', { grade: 'C', value: 8 }, /ABCD ?8%/],
    ['the legend without an item', 'color-coded-scale', undefined, /ABCD$/],
    ['nothing without a grade', 'simplified', undefined, /^$/],
    ['nothing for an unknown form', 'round', { grade: 'A', value: 0 }, /^$/],
  ])('shows %s', async (_case, type, nutriGrade, text) => {
    TestBed.configureTestingModule({
      imports: [NutriGradeComponent],
      providers: [provideTranslateService()],
    });
    await TestBed.compileComponents();
    const fixture = TestBed.createComponent(NutriGradeComponent);
    fixture.componentRef.setInput('type', type);
    fixture.componentRef.setInput('item', { nutriGrade });
    const content = () => (fixture.nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ').trim();
    await vi.waitFor(() => expect(content()).toMatch(text));
  });
});
