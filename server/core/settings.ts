import { loadEnv } from 'vite'
import type { SignatureSettings } from './signature'

/** Loads the settings with which the app signs its requests, so that the mock server can check the signatures. */
export function loadSignatureSettings(mode = 'dev'): SignatureSettings {
  const values = loadEnv(mode, 'env')
  // The app has the same defaults.
  return { salt: values.VITE_SALT ?? '', digest: values.VITE_SIGN_DIGEST || 'sha256' }
}
