/**
 * Requests without the signature that `http.ts` adds. Most of them go to services other than the platform's server,
 * such as the one for live rooms. These services have response codes of their own.
 */

import { appConfig } from '@/navigation/appConfig'
import { isRecord, parseJson } from '@/utils/json'

export interface UnsignedRequest {
  /** The default is `POST` for a request with `json` or `form`, and otherwise `GET`. */
  method?: 'GET' | 'POST' | 'HEAD'
  json?: object
  form?: Record<string, string>
  bearerToken?: string
  headers?: Record<string, string>
  timeoutMs?: number
}

/** Some services send an envelope with the record in `data`, others the record itself. The live service does both. */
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
      body: serializeBody(request),
      signal: controller.signal,
    })
    const body = parseJson(await response.text())
    return { status: response.status, body: isRecord(body) ? (body as Body<T>) : {} }
  } finally {
    clearTimeout(timer)
  }
}

function serializeBody({ json, form }: UnsignedRequest): string | undefined {
  if (form) return new URLSearchParams(form).toString()
  return json && JSON.stringify(json)
}

/** Some services use the code 0 for success, others 200. */
export const isSuccess = ({ code }: { code?: unknown }) => code === 0 || code === 200

/** Returns an empty string if the service sent no message. */
export const getErrorMessage = ({ msg, message }: Body<object>) => String(msg || message || '').trim()
