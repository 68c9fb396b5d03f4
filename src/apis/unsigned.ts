/**
 * Requests without the signature that `http.ts` adds. Most of them go to services other than the platform's server,
 * such as the one for live rooms. These services have response codes of their own.
 */

import { appConfig } from '@/navigation/appConfig'

export interface UnsignedRequest {
  /** The default is `POST` for a request with `json` or `form`, and otherwise `GET`. */
  method?: 'GET' | 'POST' | 'HEAD'
  json?: object
  form?: Record<string, string>
  bearerToken?: string
  headers?: Record<string, string>
  timeoutMs?: number
}

/** Some services send an envelope with the record in `data`, others the record itself. */
type Body<T> = Partial<T> & { code?: unknown; msg?: string; message?: string; data?: Partial<T> }

interface UnsignedResponse<T> {
  status: number
  /** An empty object if the response isn't JSON, such as the login page of a public Wi-Fi. */
  body: Body<T>
}

/**
 * Resolves with every complete response, whatever its status and code. Rejects if the connection fails or the time is
 * up.
 */
export async function sendUnsigned<T = object>(
  url: string,
  request: UnsignedRequest = {},
): Promise<UnsignedResponse<T>> {
  const { json, form, bearerToken, headers, timeoutMs = appConfig.networkTimeoutMs } = request
  const defaultMethod = json || form ? 'POST' : 'GET'
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), timeoutMs)
  try {
    const response = await fetch(url, {
      method: request.method ?? defaultMethod,
      headers: {
        ...(json && { 'Content-Type': 'application/json' }),
        ...(form && { 'Content-Type': 'application/x-www-form-urlencoded' }),
        ...(bearerToken && { Authorization: `Bearer ${bearerToken}` }),
        ...headers,
      },
      body: form ? String(new URLSearchParams(form)) : JSON.stringify(json),
      signal: controller.signal,
    })
    return { status: response.status, body: parseBody(await response.text()) }
  } finally {
    clearTimeout(timer)
  }
}

/** Returns an empty object if the text isn't a JSON object. */
function parseBody<T>(text: string): Body<T> {
  try {
    const body = JSON.parse(text)
    return body && typeof body === 'object' ? body : {}
  } catch {
    return {}
  }
}

/** Some services use the code 0 for success, others 200. */
export const isSuccess = ({ code }: { code?: unknown }) => code === 0 || code === 200

/** Returns an empty string if the service sent no message. */
export const getErrorMessage = ({ msg, message }: Body<object>) => String(msg || message || '').trim()
