/*
 * Wraps `HttpClient` so that each request asks for the auth headers just before it is sent,
 * instead of keeping them here.
 */
import { authHeaders } from '@/core/http/authHeaders';
import { HttpClient } from '@/core/http/httpClient';

/** Requests to the back-end that are made for the current account. */
export const authorised = {
  get: async (path: string) => HttpClient.get(path, { headers: await authHeaders() }),
  post: async (path: string, body?: object) =>
    HttpClient.post(path, body, { headers: await authHeaders() }),
  put: async (path: string, body: object) =>
    HttpClient.put(path, body, { headers: await authHeaders() }),
  // Unlike `post` and `put`, `delete` takes its body inside the config, as `data`.
  delete: async (path: string, data?: object) =>
    HttpClient.delete(path, { headers: await authHeaders(), data }),
};
