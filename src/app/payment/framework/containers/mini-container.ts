export interface BridgeRequest {
  callbackId: string;
  api: 'alipay';
  method: string;
  params: unknown[];
  url: string;
  response: null;
}

interface ContainerMessage {
  callbackId?: string;
  response?: unknown;
  /** Marks the container's own messages. */
  serialId?: unknown;
}

/** What a mini-program's container puts into the page. */
export interface MiniContainer {
  postMessage?(request: BridgeRequest): void;
  showLoading?(options?: object): void;
  hideLoading?(options?: object): void;
  onMessage?: (message: ContainerMessage) => void;
  alert?(options: { title: string; content: string }): void;
}
