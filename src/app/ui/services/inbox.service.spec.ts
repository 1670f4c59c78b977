import { TestBed } from '@angular/core/testing';
import { MemberContext } from '../../core/context/member-context';
import { cleanMarkup } from './clean-markup';
import { InboxService } from './inbox.service';

describe('InboxService', () => {
  const memberContext = { brandId: 7 };
  let service: InboxService;

  beforeEach(() => {
    memberContext.brandId = 7;
    TestBed.configureTestingModule({ providers: [{ provide: MemberContext, useValue: memberContext }] });
    service = TestBed.inject(InboxService);
  });

  it('tells a notice from a message with the same id, and one brand from another', () => {
    service.seenMessage(42, 'notice');
    expect(service.isMessageSeen(42, 'notice')).toBe(true);
    expect(service.isMessageSeen(42, 'message')).toBe(false);
    memberContext.brandId = 8;
    expect(service.isMessageSeen(42, 'notice')).toBe(false);
  });

  it('lets the host open the plain links of a body, also after cleaning', async () => {
    const body = 'One\nTwo <a href="https://a.example/b">b</a> <a href="https://a.example/?c">c</a>';
    expect(service.genNewBody(body)).toBe(body.replace('\n', '<br/>'));

    const openLink = vi.fn();
    Object.assign(window, { openLink });
    document.body.innerHTML = await cleanMarkup(service.genNewBody(body));
    const [plain, other] = document.querySelectorAll('a');
    plain.click();
    expect(openLink).toHaveBeenCalledExactlyOnceWith('https://a.example/b');
    expect(other.getAttribute('href')).toBe('https://a.example/?c');
    Reflect.deleteProperty(window, 'openLink');
  });
});
