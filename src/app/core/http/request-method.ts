export type RequestMethod = 'get' | 'post' | 'put' | 'delete';
