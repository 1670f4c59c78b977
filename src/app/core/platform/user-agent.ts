export const agent = () => navigator.userAgent.toLowerCase();

/** The wallet app that shows the page, by the name that requests use. */
export function getUserAgentContainer(): 'alipay-cn' | 'alipay-hk' | 'wechat' | undefined {
  const name = agent();
  if (name.includes('alipayhk')) return 'alipay-hk';
  if (name.includes('alipayclient')) return 'alipay-cn';
  return name.includes('micromessenger') ? 'wechat' : undefined;
}
