export interface ShareOptions {
  title?: string;
  text?: string;
  url?: string;
  /** Heading of the phone's own sheet. */
  dialogTitle?: string;
}
