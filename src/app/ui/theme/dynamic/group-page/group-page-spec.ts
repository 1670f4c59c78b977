import type { ThemeSpec } from '../theme-spec';

const group = { name: 'content', eval: 'context.group' };

/** A fresh record for each page: showing a node settles its component in the record. */
export function groupPageSpec(): ThemeSpec {
  return {
    name: 'group-page',
    layout: 'container',
    data: [{ name: 'hello', value: 'world' }],
    css: '.group-page .header { background: pink; }',
    children: [
      {
        name: 'nav',
        component: 'nav-bar',
        position: 'nav',
        data: [
          group,
          { name: 'menu', value: true },
          { name: 'language', value: true },
          { name: 'homePage', value: true },
        ],
      },
      { name: 'logo', component: 'image', data: [group] },
      { name: 'group-name', component: 'label', data: [group] },
      {
        name: 'register',
        component: 'button',
        disabled: false,
        data: [{ name: 'i18n', value: 'buttons.login-register' }],
      },
      {
        name: 'button-list',
        component: 'div',
        css: '.button-list .list-button { margin: 10px; }',
        children: [listButton('List Button 1'), listButton('List Button 2')],
      },
      { name: 'order', component: 'button', data: [{ name: 'text', value: 'Start Order' }] },
      { name: 'footer', component: 'footer', position: 'footer' },
    ],
  };
}

function listButton(text: string): ThemeSpec {
  return {
    name: 'list-button',
    component: 'button',
    cssClass: ['theme-button'],
    data: [{ name: 'text', value: text }],
  };
}
