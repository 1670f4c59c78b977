import type { RequestMethod } from './request-method';

export interface BridgeRule {
  method: RequestMethod;
  match: string;
  replace: string;
  /** Absent: every channel. */
  channels?: string[];
  disabled?: boolean;
}

const rules: BridgeRule[] = [
  {
    method: 'get',
    match: '/api/v1/menu/store/',
    replace: '/api/v2/menu/store/',
    channels: ['kiosk'],
    disabled: true,
  },
];

/** Sends the requests of some channels to other paths while these are tried out. */
export class ApiBridge {
  constructor(
    private readonly channel: () => string | undefined,
    private readonly table: BridgeRule[] = rules,
  ) {}

  translateUrl(url: string, builder: { method: RequestMethod }): string {
    const path = new URL(url, location.origin).pathname;
    const rule = this.table.find(
      (rule) =>
        !rule.disabled &&
        this.channelOk(this.channel(), rule) &&
        rule.method === builder.method &&
        path.includes(rule.match),
    );
    return rule ? url.replace(rule.match, rule.replace) : url;
  }

  channelOk(channel: string | undefined, rule: Pick<BridgeRule, 'channels'>): boolean {
    return !rule.channels || (!!channel && rule.channels.includes(channel));
  }
}
