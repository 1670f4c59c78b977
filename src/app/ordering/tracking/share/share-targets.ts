export interface ShareTarget {
  /** A service's own name, or a text key. */
  label: string;
  colour: string;
  /** An icon of the font, or letters. All others have their mark in `assets/icons/share.svg`. */
  icon?: string;
  letters?: string;
  /** The encoded link is added to it. Copying has none. */
  address?: string;
}

function whatsappAddress(): string {
  if (/android/i.test(navigator.userAgent)) return 'whatsapp://send?text=';
  return `https://${/iphone|ipad|ipod/i.test(navigator.userAgent) ? 'api' : 'web'}.whatsapp.com/send?text=`;
}

export const shareTargets = {
  facebook: {
    label: 'Facebook',
    colour: '#0866ff',
    address: 'https://www.facebook.com/sharer/sharer.php?u=',
  },
  twitter: { label: 'X', colour: '#000000', address: 'https://x.com/intent/post?url=' },
  linkedin: {
    label: 'LinkedIn',
    colour: '#0a66c2',
    letters: 'in',
    address: 'https://www.linkedin.com/sharing/share-offsite/?url=',
  },
  pinterest: {
    label: 'Pinterest',
    colour: '#bd081c',
    address: 'https://www.pinterest.com/pin/create/button/?url=',
  },
  reddit: { label: 'Reddit', colour: '#ff4500', address: 'https://www.reddit.com/submit?url=' },
  tumblr: {
    label: 'Tumblr',
    colour: '#36465d',
    address: 'https://www.tumblr.com/widgets/share/tool?canonicalUrl=',
  },
  mix: { label: 'Mix', colour: '#eb6a0c', address: 'https://mix.com/add?url=' },
  viber: { label: 'Viber', colour: '#7360f2', address: 'viber://forward?text=' },
  vk: { label: 'VK', colour: '#0077ff', address: 'https://vk.com/share.php?url=' },
  telegram: { label: 'Telegram', colour: '#1d93cc', address: 'https://t.me/share/url?url=' },
  messenger: { label: 'Messenger', colour: '#0866ff', address: 'fb-messenger://share/?link=' },
  whatsapp: {
    label: 'WhatsApp',
    colour: '#1da851',
    get address() {
      return whatsappAddress();
    },
  },
  xing: { label: 'Xing', colour: '#006567', address: 'https://www.xing.com/spi/shares/new?url=' },
  line: { label: 'LINE', colour: '#06a847', address: 'https://social-plugins.line.me/lineit/share?url=' },
  sms: { label: 'SMS', colour: '#15803d', icon: 'sms', address: 'sms:?&body=' },
  email: { label: 'byod.components.share.email', colour: '#c2610c', icon: 'email', address: 'mailto:?body=' },
  copy: { label: 'byod.components.share.copy', colour: '#52606d', icon: 'link' },
} satisfies Record<string, ShareTarget>;

export type ShareName = keyof typeof shareTargets;

const defaultButtonList: ShareName[] = ['copy', 'email', 'whatsapp'];

/** The known ones among a brand's choice, in its order. */
export function shareButtons(wanted: readonly string[]): ShareName[] {
  const known = wanted.filter((name): name is ShareName => Object.hasOwn(shareTargets, name));
  return known.length ? known : defaultButtonList;
}
