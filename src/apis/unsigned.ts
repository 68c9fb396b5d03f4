import { appConfig } from '@/navigation/appConfig'

/**
 * Requests to services other than the platform's server. These don't need its signature, and have codes of their own.
 */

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
  /** An empty object if the response wasn't a JSON object. */
  body: Body<T>
}

/** Resolves with every response, whatever its status and code. Rejects only if no response arrives in time. */
export async function sendUnsigned<T = object>(
  url: string,
  request: UnsignedRequest = {},
): Promise<UnsignedResponse<T>> {
  const { json, form, bearerToken, timeoutMs = appConfig.networkTimeoutMs } = request
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), timeoutMs)
  try {
    const response = await fetch(url, {
      method: request.method ?? (json || form ? 'POST' : 'GET'),
      headers: {
        ...(json && { 'Content-Type': 'application/json' }),
        ...(form && { 'Content-Type': 'application/x-www-form-urlencoded' }),
        ...(bearerToken && { Authorization: `Bearer ${bearerToken}` }),
        ...request.headers,
      },
      body: form ? String(new URLSearchParams(form)) : JSON.stringify(json),
      signal: controller.signal,
    })
    const body = await response.json().catch(() => undefined)
    return { status: response.status, body: body && typeof body === 'object' ? body : {} }
  } finally {
    clearTimeout(timer)
  }
}

/** The services use two different codes for success. */
export const isSuccess = ({ code }: { code?: unknown }) => code === 0 || code === 200

/** Returns an empty string if the service sent no message. */
export const getErrorMessage = ({ msg, message }: Body<object>) => String(msg || message || '').trim()
