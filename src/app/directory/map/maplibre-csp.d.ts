/** The build whose worker is a file of its own: the default one makes a `blob:` worker, which the content policy blocks. */
declare module 'maplibre-gl/dist/maplibre-gl-csp.js' {
  import * as maplibre from 'maplibre-gl';
  export default maplibre;
}
