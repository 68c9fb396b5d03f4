/** Handlers for `catch`. They throw the error again, with a message that fits the page. */

import { isHandledByApp, isLoginRequired, isRejection, RequestError } from '@/apis/http'

/**
 * Replaces the message of an error. Errors to which the whole app reacts, and those after which the user has to log in,
 * are thrown unchanged.
 */
export const rethrowWithMessage =
  (message: string) =>
  (error: unknown): never => {
    const mustStayUnchanged = isHandledByApp(error) || isLoginRequired(error)
    throw mustStayUnchanged ? error : new RequestError(message)
  }

/** Keeps the server's message if the server has rejected the request with one, and otherwise uses the fallback. */
export const rethrowWithServerMessageOr =
  (fallbackMessage: string) =>
  (error: unknown): never => {
    const serverMessage = isRejection(error) ? error.userMessage : ''
    return rethrowWithMessage(serverMessage || fallbackMessage)(error)
  }
