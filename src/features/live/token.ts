import { restoreSession, session } from '@/store/session'

/** Returns the login token for the live service, or an empty string if nobody is logged in. */
export function readVelmoraToken(): string {
  // If storage has lost the session, there is still a backup.
  if (!getToken()) restoreSession()
  return getToken()
}

const getToken = () => String(session.token).trim()
