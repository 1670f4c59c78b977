import { cleanMarkup, cleanSvg } from './clean-markup';

describe('cleanMarkup', () => {
  it('answers text without a tag at once', () => {
    expect(cleanMarkup('Fish & chips')).toBe('Fish & chips');
    expect(cleanMarkup(undefined)).toBe('');
  });

  const sandbox = 'sandbox="allow-scripts allow-same-origin allow-popups allow-forms allow-presentation"';

  it.each([
    ['a script', '<p>a</p><script>alert(1)</script>', '<p>a</p>'],
    ['a handler', '<img src="a.png" onerror="alert(1)">', '<img src="a.png">'],
    ['a script address', '<a href="javascript:alert(1)">a</a>', '<a>a</a>'],
    [
      'a frame with a script address',
      '<iframe src="javascript:alert(1)"></iframe>',
      `<iframe ${sandbox}></iframe>`,
    ],
    ['a frame with its own document', '<iframe srcdoc="<p>a</p>"></iframe>', `<iframe ${sandbox}></iframe>`],
    [
      'a frame with a data address',
      '<iframe src="data:text/html,a"></iframe>',
      `<iframe ${sandbox}></iframe>`,
    ],
    [
      'fields, but not their text',
      '<form action="https://b.example" style="position:fixed">Card <input name="card"><select><option>1</option></select><textarea>2</textarea><button>Pay</button></form>',
      'Card 12Pay',
    ],
    ['a style sheet', '<b>a</b><style>body { display: none }</style>', '<b>a</b>'],
    ['a name of the page', '<a id="Capacitor">a</a>', '<a id="user-content-Capacitor">a</a>'],
    [
      'rights and freedoms of a frame',
      '<iframe sandbox="allow-top-navigation" allow="camera; payment *; autoplay https://b.example; fullscreen"></iframe>',
      `<iframe allow="autoplay; fullscreen" ${sandbox}></iframe>`,
    ],
  ])('removes %s', async (_, markup, clean) => {
    expect(await cleanMarkup(markup)).toBe(clean);
  });

  it.each([
    '<h2>a</h2><ul><li>b</li></ul><img src="https://a.example/c.png">',
    '<p style="color: red">a</p>',
    '<a href="https://a.example/?b=1" target="_blank">a</a>',
    `<div style="position: relative; padding-bottom: 56.25%"><iframe src="https://video.example/1" style="position: absolute; width: 100%" allowfullscreen="" ${sandbox}></iframe></div>`,
  ])('keeps %s', async (markup) => {
    expect(await cleanMarkup(markup)).toBe(markup);
  });

  it('hands the address of an openLink handler to the host, also when cleaned twice', async () => {
    const openLink = vi.fn();
    Object.assign(window, { openLink });
    const once = await cleanMarkup(
      `<a href="#" onclick="openLink('https://a.example/b'); return false;"><b>a</b></a>`,
    );
    document.body.innerHTML = await cleanMarkup(once);
    const click = new MouseEvent('click', { bubbles: true, cancelable: true });
    document.querySelector('b')?.dispatchEvent(click);
    expect(openLink).toHaveBeenCalledExactlyOnceWith('https://a.example/b');
    expect(click.defaultPrevented).toBe(true);
    expect(document.body.innerHTML).not.toContain('onclick');
    Reflect.deleteProperty(window, 'openLink');
  });
});

describe('cleanSvg', () => {
  it('keeps symbols and their own references only', async () => {
    const clean = await cleanSvg(
      '<svg><symbol id="a"><path d="M0 0"></path></symbol><use href="#a"></use><use href="https://b.example/#a"></use>' +
        '<script>alert(1)</script><foreignObject><img src="x" onerror="alert(1)"></foreignObject></svg>',
    );
    expect(clean).toBe(
      '<svg><symbol id="a"><path d="M0 0"></path></symbol><use href="#a"></use><use></use></svg>',
    );
  });
});
