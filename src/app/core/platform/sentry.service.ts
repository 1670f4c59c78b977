import { Injectable } from '@angular/core';

interface Reporter {
  captureException?(error: unknown): void;
  setTag?(name: string, value: unknown): void;
  setContext?(name: string, record: Record<string, unknown>): void;
  setUser?(user: Record<string, unknown> | null): void;
  addBreadcrumb?(crumb: Record<string, unknown>): void;
}

declare global {
  interface Window {
    /** Error-reporting library; the serving page may provide one. */
    Sentry?: Reporter;
  }
}

/** Hands errors and tags to the page's error reporter, where there is one. Never fails itself. */
@Injectable({ providedIn: 'root' })
export class SentryService {
  /** Whether failures of the reporter itself are logged. */
  logError = false;
  private reporter?: Reporter;

  captureException(error: unknown): void {
    this.report((reporter) => reporter.captureException?.(error));
  }

  setTag(name: string, value: unknown): void {
    this.report((reporter) => reporter.setTag?.(name, value));
  }

  setContext(name: string, record: Record<string, unknown>): void {
    this.report((reporter) => reporter.setContext?.(name, record));
  }

  setMember(member: { id?: unknown; name?: string; email?: string }): void {
    this.report((reporter) =>
      reporter.setUser?.({
        id: member.id,
        ...(member.name && { username: member.name }),
        ...(member.email && { email: member.email }),
      }),
    );
  }

  removeMember(): void {
    this.report((reporter) => reporter.setUser?.(null));
  }

  track(message: string, data: Record<string, unknown> = {}): void {
    this.report((reporter) =>
      reporter.addBreadcrumb?.({
        type: 'user',
        category: 'event',
        message,
        data: { ...data },
        level: 'info',
      }),
    );
  }

  private report(action: (reporter: Reporter) => void): void {
    try {
      this.reporter ??= window.Sentry;
      if (this.reporter) action(this.reporter);
    } catch (error) {
      if (this.logError) console.error(error);
    }
  }
}
