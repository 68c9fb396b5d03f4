import { RequestError } from '@/apis/http'

const DEFAULT_MESSAGE = '加载失败，请稍后再试'

/** Turns any error into one that a page can show. An error in the app's own code is logged as well. */
export function toRequestError(error: unknown): RequestError {
  if (error instanceof RequestError) return error
  console.error(error)
  return new RequestError(DEFAULT_MESSAGE)
}

/** Returns the message that a page shows in place of data that could not be loaded. */
export function describeLoadError(error: unknown): string {
  const { status, userMessage } = toRequestError(error)
  // The HTTP status is set only for responses that the app can't use. The messages of these errors are technical.
  const isResponseInvalid = status !== undefined
  return isResponseInvalid ? DEFAULT_MESSAGE : userMessage
}
