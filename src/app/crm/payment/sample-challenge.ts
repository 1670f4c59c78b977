import { gateways } from '../../core/config/gateways';

/** A 3-D Secure page without a payment behind it, to try the frame with. */
export function sampleChallenge(api: string): string {
  const query = new URLSearchParams({ redirectHost: location.origin, payment: 'sample', chargeId: 'sample' });
  const server = new URL(`${gateways.hosts.mastercard}/acs/sample`, location.href);
  return `<!doctype html><title>Process Secure Payment</title>
    <form method="post" action="${server}">
      <input type="hidden" name="PaReq" value="sample">
      <input type="hidden" name="TermUrl" value="${api}/api/v1/pay/verify.json?${query}">
      <input type="hidden" name="MD" value="">
      <noscript><button>Click here to continue</button></noscript>
    </form>
    <script>document.forms[0].submit();</script>`;
}
