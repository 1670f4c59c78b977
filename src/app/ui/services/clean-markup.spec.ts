import { cleanMarkup, cleanSvg } from './clean-markup';

describe('cleanMarkup', () => {
  it('answers text without a tag at once', () => {
    expect(cleanMarkup('Fish & chips')).toBe('Fish & chips');
    expect(cleanMarkup(undefined)).toBe('');
  });

  it.each([
    ['a script', '<p>a</p><script>alert(1)</script>', '<p>a</p>'],
    ['a handler', '<img src="a.png" onerror="alert(1)">', '<img src="a.png">'],
    ['a script address', '<a href="javascript:alert(1)">a</a>', '<a>a</a>'],
    ['a frame with a script address', '<iframe src="javascript:alert(1)"></iframe>', '<iframe></iframe>'],
    ['a frame with its own document', '<iframe srcdoc="<p>a</p>"></iframe>', '<iframe></iframe>'],
    ['a frame with a data address', '<iframe src="data:text/html,a"></iframe>', '<iframe></iframe>'],
  ])('removes %s', async (_, markup, clean) => {
    expect(await cleanMarkup(markup)).toBe(clean);
  });

  it.each([
    '<p style="color: red">a</p>',
    '<a href="https://a.example/?b=1" target="_blank">a</a>',
    '<iframe src="https://video.example/1" allowfullscreen=""></iframe>',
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
