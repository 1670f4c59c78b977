export type SecureOutcome = 'success' | 'failed' | { header: string; error: string };

/** What a message of the bank's last page says; nothing for any other message. */
export function outcomeOf(message: unknown): SecureOutcome | undefined {
  if (message === 'success' || message === 'failed') return message;
  if (typeof message !== 'string') return undefined;
  try {
    const { header, error } = JSON.parse(message) as { header?: unknown; error?: unknown };
    return error ? { header: String(header ?? ''), error: String(error) } : undefined;
  } catch {
    return undefined;
  }
}
