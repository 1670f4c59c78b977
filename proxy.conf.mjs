const target = process.env.BACKEND ?? `http://127.0.0.1:${process.env.API_PORT ?? 4400}`;
const backend = { target, changeOrigin: true };

export default {
  '/api': backend,
  '/pictures': backend,
  // Every other "/scan" is an address of the app.
  '/scan': {
    ...backend,
    /** @param {import('node:http').IncomingMessage} request */
    bypass: ({ url }) => (url?.includes('page=brand-summary') ? undefined : url),
  },
};
