import { Component } from '@angular/core';
import { pageGlobal } from '../../model/page-global';
import { BasePage } from '../../ui/bases/base-page';
import { nameOf, originOf, testSettings } from '../test-settings';

interface TestCase {
  name: string;
  url?: string;
  image?: string;
  status: 'unknown' | 'success' | 'see img';
}

const hostCase = (host: string): TestCase => ({
  name: nameOf(host),
  url: `${originOf(host)}/api/v1/status.json`,
  status: 'unknown',
});

/** A profile without that host has nothing to probe. */
const profileCase = (name: string, host?: string | null): TestCase => ({
  name: `${name} (${host ?? ''})`,
  url: typeof host === 'string' ? `${originOf(host)}/p/doNothing` : undefined,
  status: 'unknown',
});

/** Shows which hosts this network reaches; the headings say what to expect in China. */
@Component({
  selector: 'app-access-page',
  template: `
    <main class="test-sheet">
      <h1 class="text-bad">NETWORK: {{ network }}</h1>
      @for (list of lists; track list.title) {
        <h2 class="font-semibold" [class]="list.tone">{{ list.title }}</h2>
        @for (testCase of list.cases; track $index) {
          <div>
            <p>TEST:{{ testCase.name }}</p>
            @if (testCase.image) {
              <img width="128" [alt]="testCase.name" [src]="testCase.image" />
            } @else {
              <p [class.text-good]="testCase.status === 'success'">STATUS: {{ testCase.status }}</p>
            }
          </div>
        }
      }
    </main>
  `,
})
export class AccessPageComponent extends BasePage {
  readonly network = this.platformService.network;
  readonly failTestCases = [
    hostCase(testSettings.hosts.backendTest),
    hostCase(testSettings.hosts.authentication),
    profileCase('PROFILE API', pageGlobal().profile?.api),
  ];
  readonly testCases: TestCase[] = [
    hostCase(testSettings.hosts.authenticationTest),
    hostCase(testSettings.hosts.authenticationSecond),
    { name: 'PROXY GOOGLE IMG', image: testSettings.proxiedPicture, status: 'see img' },
    profileCase('PROFILE API2', pageGlobal().profile?.api2),
  ];

  protected readonly lists = [
    { title: 'THESE CASES SHOULD FAIL', tone: 'text-bad', cases: this.failTestCases },
    { title: 'THESE CASES SHOULD PASS', tone: 'text-good', cases: this.testCases },
  ];

  override ngOnInit(): void {
    super.ngOnInit();
    for (const testCase of [...this.testCases, ...this.failTestCases]) {
      if (!testCase.url) continue;
      this.dataService.getRaw(testCase.url).subscribe((answer) => {
        if (answer) testCase.status = 'success';
      });
    }
  }
}
