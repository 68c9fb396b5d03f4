import { bridge } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    statusBarText: { send: 'light' | 'dark' }
  }
}

/** The colour of clock and signs above the app; it stays until another page sets it. */
export function setStatusBarText(text: 'light' | 'dark') {
  if (bridge()) void bridge()!.call('statusBarText', text)
  // A browser picks the text by the bar's colour.
  else
    document.querySelector('meta[name=theme-color]')?.setAttribute('content', text === 'light' ? '#000000' : '#ffffff')
}
