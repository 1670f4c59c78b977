import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ThemeDelegate } from './theme-delegate';
import { ThemeDynamicComponent } from './theme-dynamic.component';
import type { ThemeSpec } from './theme-spec';

describe('ThemeDynamicComponent', () => {
  async function show(spec: ThemeSpec, delegate = new ThemeDelegate()): Promise<HTMLElement> {
    const fixture = TestBed.createComponent(ThemeDynamicComponent, {
      bindings: [
        inputBinding('spec', () => spec),
        inputBinding('data', () => ({})),
        inputBinding('delegate', () => delegate),
      ],
    });
    const element: HTMLElement = fixture.nativeElement;
    await vi.waitFor(() => expect(element.textContent).toContain('!'));
    return element;
  }

  beforeEach(() => {
    window.kolvex = { context: { group: { id: 1, name: 'Group!', name_ja: 'グループ!' }, userLang: 'ja' } };
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });

  afterEach(() => delete window.kolvex);

  it('draws child nodes in an unknown component and tells the page of a click, by name first', async () => {
    const clicks: string[] = [];
    const delegate = new ThemeDelegate();
    delegate.listen('click', 'button', 'any', () => clicks.push('any'));
    delegate.listen('click', 'button', 'list-button', () => clicks.push('list-button'));
    const button = { name: 'list-button', component: 'button', cssClass: ['theme-button', 'button'] };
    const element = await show(
      {
        name: 'list',
        component: 'no-such-component',
        children: [
          { ...button, data: [{ name: 'text', value: 'One!' }] },
          { ...button, data: [{ name: 'text', value: 'Two!' }], disabled: true },
        ],
      },
      delegate,
    );
    expect(element.textContent?.trim()).toBe('One!');
    expect(element.querySelector('theme-button')?.className).toBe('list-button button theme-button');
    element.querySelector('button')?.click();
    expect(clicks).toEqual(['list-button', 'any']);
  });

  it('takes values from the page context, and a set value before a path', async () => {
    const element = await show({
      name: 'texts',
      children: [
        { name: 'a', component: 'label', data: [{ name: 'content', eval: 'context.group' }] },
        { name: 'b', component: 'label', data: [{ name: 'text', eval: 'context.no.such.path' }] },
        { name: 'c', component: 'label', data: [{ name: 'text', value: 'Value!', eval: 'context.group' }] },
      ],
    });
    await vi.waitFor(() => expect(element.textContent?.replace(/\s/g, '')).toBe('グループ!Value!'));
  });
});
