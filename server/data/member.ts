export interface Membership {
  id: string;
  status: string;
  tier: string;
  [field: string]: unknown;
}

export interface Member {
  id: string;
  name?: string;
  email?: string;
  countryCode?: string;
  phone?: string;
  guest: boolean;
  method: string;
  /** The steps of signing in, separated by ",". */
  flow?: string;
  membership?: Membership;
  [field: string]: unknown;
}
