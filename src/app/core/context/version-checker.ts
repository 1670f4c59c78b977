interface VersionRecord {
  /** For display. */
  version?: string;
  major?: number | string;
  minor?: number | string;
  revision?: number | string;
  link?: string;
}

/** Compares the installed version with what the system configuration asks for. */
export class VersionChecker {
  latestVersion = '';
  updateAvailable = false;
  requiredUpdate = false;
  updateLink?: string;

  constructor(
    private readonly installed: string,
    node: unknown,
    platform: string,
  ) {
    this.doCheck(node, platform);
  }

  private doCheck(node: unknown, platform: string): void {
    if (!node) return;
    const { data, [platform]: own } = node as Record<string, unknown>;
    if (data) return this.doCheck((data as Record<string, unknown>)[platform], platform);
    if (own) return this.doCheck(own, platform);
    this.compare(node);
  }

  /** A newer major or minor version forces the update, a newer revision only offers it. */
  private compare(record: VersionRecord): void {
    this.latestVersion = record.version ?? '';
    const parts = this.installed.split('.').map((part) => parseInt(part, 10));
    const wanted = [record.major, record.minor, record.revision].map((part) => parseInt(String(part), 10));
    if (parts.length !== 3 || [...parts, ...wanted].some(Number.isNaN)) return;
    const [major, minor, revision] = wanted.map((part, at) => part - parts[at]);
    this.requiredUpdate = major > 0 || (major === 0 && minor > 0);
    this.updateAvailable = this.requiredUpdate || (major === 0 && minor === 0 && revision > 0);
    if (this.updateAvailable) this.updateLink = record.link;
  }
}
