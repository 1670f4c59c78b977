interface Place {
  features?: string[];
}

interface Here {
  brand?: Place | null;
  court?: Place | null;
  crm?: { disabled?: boolean; modes?: string[] } | null;
}

/** Members can use their account here, in this mode. In a food court its own features decide; a place that lists none has it. */
export function hasProgramme({ brand, court, crm }: Here, mode?: string | null): boolean {
  const features = (court ?? brand)?.features;
  if (!crm || crm.disabled || (features && !features.includes('login'))) return false;
  return !crm.modes?.length || !mode || crm.modes.includes(mode);
}
