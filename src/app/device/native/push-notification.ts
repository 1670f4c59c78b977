/** A push message as the shell gives it. */
export interface PushNotification {
  title?: string;
  subtitle?: string;
  body?: string;
  data?: {
    id?: number | string;
    type?: string;
    /** A record, or its JSON text. */
    action?: string | { orderId?: number | string; storeId?: number | string };
  };
}
