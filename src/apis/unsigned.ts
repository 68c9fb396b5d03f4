import { appConfig } from '@/navigation/appConfig'

export interface Question {
  method?: 'GET' | 'POST' | 'HEAD'
  json?: object
  form?: Record<string, string>
  bearer?: string
  headers?: Record<string, string>
  /** In ms. */
  patience?: number
}

/** What the services beside the platform's server answer: an envelope with `T` in it, or `T` bare. */
type Body<T> = Partial<T> & { code?: unknown; msg?: string; message?: string; data?: Partial<T> }
interface Answer<T> {
  status: number
  /** Empty unless a JSON record came. */
  body: Body<T>
}

/** A request without signature, and without any reaction to its codes. It fails only when no answer comes. */
export async function askUnsigned<T = object>(address: string, question: Question = {}): Promise<Answer<T>> {
  const { json, form, bearer, patience = appConfig.networkTimeout } = question
  const late = new AbortController()
  const timer = setTimeout(() => late.abort(), patience)
  try {
    const answer = await fetch(address, {
      method: question.method ?? (json || form ? 'POST' : 'GET'),
      headers: {
        ...(json && { 'Content-Type': 'application/json' }),
        ...(form && { 'Content-Type': 'application/x-www-form-urlencoded' }),
        ...(bearer && { Authorization: `Bearer ${bearer}` }),
        ...question.headers,
      },
      body: form ? String(new URLSearchParams(form)) : JSON.stringify(json),
      signal: late.signal,
    })
    const body = await answer.json().catch(() => undefined)
    return { status: answer.status, body: body && typeof body === 'object' ? body : {} }
  } finally {
    clearTimeout(timer)
  }
}

/** These services say success in two ways. */
export const isSuccess = ({ code }: { code?: unknown }) => code === 0 || code === 200

/** The service's own words for a failure, if it has any. */
export const wordsIn = ({ msg, message }: Body<object>) => String(msg || message || '').trim()
