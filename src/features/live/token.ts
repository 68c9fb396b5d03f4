import { restoreSession, session } from '@/store/session'

/** The login as the live service gets it; empty for nobody. */
export function readVelmoraToken(): string {
  const token = () => String(session.token).trim()
  if (!token()) restoreSession()
  return token()
}
