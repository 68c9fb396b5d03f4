import { loadEnv } from 'vite'

/** The stand-in checks signatures by the same settings that the app is built with. */
export function signSettings(mode = 'dev') {
  const values = loadEnv(mode, 'env')
  return { salt: values.VITE_SALT ?? '', digest: values.VITE_SIGN_DIGEST || 'sha256' }
}
