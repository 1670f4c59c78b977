import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { enterStore } from '../../../../testing/enter-store';
import { DialogService } from '../../../core/dialog/dialog.service';
import { RoutingService } from '../../../core/routing/routing.service';
import { Data } from '../../../model/data';
import { Item, ItemGroup } from '../../../model/items/item';
import { FilterVariationsComponent } from './filter-variations.component';
import { findQuestions } from './variation-filters';
import { VariationsItemsDialogComponent } from './variations-items-dialog.component';

function show(dialog: Type<unknown>, viewMode = false) {
  const variations = [
    { name: 'Plain', filters: ['Hot', 'Small'] },
    { name: 'Dearer', filters: ['Hot', 'Small'] },
    { name: 'Gone', filters: ['Iced', 'Small'], inventory: 0 },
    { name: 'Set', filters: ['Hot', 'Large'], groupIds: [20] },
    { name: 'Empty set', groupIds: [30] },
    { name: 'Still cooking', inventory: -999 },
  ];
  const groups = [
    { id: 20, items: [{ id: 21 }] },
    { id: 30, items: [{ id: 31, inventory: 0 }] },
  ];
  const { store, orderContext } = enterStore(variations, { groups });
  orderContext.viewMode = viewMode;
  const [category] = store.menu!.categories;
  const questions = { filters: ['Hot', 'Iced'], filters2: ['Small', 'Large'], filters3: ['Oat'] };
  const mainItemGroup = Object.assign(category.groups[0], questions);
  const input = { category, mainItemGroup, variationsItems: mainItemGroup.items };
  vi.spyOn(TestBed.inject(RoutingService), 'getAuxInput').mockReturnValue(input);
  const answers: string[] = [];
  vi.spyOn(TestBed.inject(DialogService), 'submitAuxDialog').mockImplementation((answer) => {
    answers.push((answer as { item: Item }).item.name);
  });
  const fixture = TestBed.createComponent(dialog);
  const tap = (text: string) => {
    fixture.detectChanges();
    const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent.includes(text))!.click();
  };
  return { tap, answers };
}

it.each([
  ['a double tap counts once', ['Plain', 'Dearer'], false, ['Plain']],
  [
    'what is sold out or being prepared, or has nothing left to choose, takes no tap',
    ['Gone', 'Still cooking', 'Empty set'],
    false,
    [],
  ],
  ['a guest who browses only opens sets', ['Plain', 'Set'], true, ['Set']],
])('in the list %s', (_case, taps, viewMode, expected) => {
  const { tap, answers } = show(VariationsItemsDialogComponent, viewMode);
  taps.forEach(tap);
  expect(answers).toEqual(expected);
});

it.each([
  ['the first variation with all answers', ['Small', 'Hot'], ['Plain']],
  ['the variation of a changed answer', ['Hot', 'Small', 'Large'], ['Set']],
  ['nothing while a question is open', ['Small'], []],
  ['nothing when no variation fits', ['Iced', 'Large'], []],
  ['nothing that is sold out', ['Iced', 'Small'], []],
])('the questions confirm %s', (_case, taps, expected) => {
  const { tap, answers } = show(FilterVariationsComponent);
  [...taps, 'confirm'].forEach(tap);
  expect(answers).toEqual(expected);
});

it('pairs questions with their texts by position, and asks them by name with the answers that exist', () => {
  const lists = { filters: ['a', 'nobody'], filters2: ['b'], filters10: ['c'] };
  const group = Data.toData(ItemGroup, { filter: 'One', filter3: 'Three', ...lists });
  expect(findQuestions(group, [Data.toData(Item, { filters: ['c', 'b', 'a'] })])).toEqual([
    { key: 'filters', question: 'One', filters: ['a'] },
    { key: 'filters10', question: 'Three', filters: ['c'] },
    { key: 'filters2', question: undefined, filters: ['b'] },
  ]);
});
