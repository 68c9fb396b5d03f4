import { isHandledByApp, isLoginRequired, isRejection, RequestError } from '@/apis/http'

/** Handlers for `catch`, which throw the error again with a message that fits the page. */

/**
 * Throws an error with this message instead. Errors to which the whole app reacts, and those after which the user has
 * to log in, are thrown unchanged.
 */
export const failWith =
  (message: string) =>
  (error: unknown): never => {
    const keepsError = isHandledByApp(error) || isLoginRequired(error)
    throw keepsError ? error : new RequestError(message)
  }

/** Like `failWith`, but if the server has rejected the request with a message, the user reads the server's message. */
export const failWithServerMessageOr =
  (fallbackMessage: string) =>
  (error: unknown): never => {
    const serverMessage = isRejection(error) ? error.userMessage : ''
    return failWith(serverMessage || fallbackMessage)(error)
  }
