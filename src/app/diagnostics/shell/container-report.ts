import type { MiniContainer } from '../../payment/framework/containers/mini-container';
import { maskedJson } from '../masked-json';

export type Container = MiniContainer & {
  getEnv(callback: (environment: { miniprogram?: boolean }) => void): void;
};

/** A hosting page sets the status when it loads the container's script. */
export const containerPage = window as { my?: Container; alipayScriptStatus?: string };

/** A container is a foreign object: reading it may throw, and the report must still show. */
function attempt(read: () => string): string {
  try {
    return read();
  } catch (error) {
    return `error:${String(error)}`;
  }
}

function listing(container?: Container): string {
  const line = (name: string) => `${name} = ${attempt(() => String(Reflect.get(container ?? {}, name)))}`;
  return Object.keys(container ?? {})
    .map(line)
    .join('\n');
}

export function reportContainer(my2?: Container): void {
  const { my, alipayScriptStatus } = containerPage;
  alert(`alipay loaded:${alipayScriptStatus}`);
  console.log('testMy my', my2, my);
  alert(attempt(() => `${String(my2)}||${maskedJson(my2)}`));
  alert(listing(my2));
  alert(listing(my));
}

export function askForEnvironment(): void {
  const { my } = containerPage;
  if (!my) return alert('NO MY');
  console.log(my);
  alert('call my.getEnv next');
  try {
    my.getEnv((environment) => {
      alert(maskedJson(environment));
      console.log(environment.miniprogram);
    });
  } catch (error) {
    alert(`error:${String(error)}`);
  }
}
