import { callNative, isPackagedApp } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    statusBarText(color: 'light' | 'dark'): void
  }
}

/** Sets the color of the clock and the icons above the app, until the next call. */
export function setStatusBarTextColor(color: 'light' | 'dark') {
  if (isPackagedApp()) {
    void callNative('statusBarText', color)
    return
  }
  // Browsers choose the color of the text themselves, so that it suits the bar.
  const barColor = color === 'light' ? '#000000' : '#ffffff'
  document.querySelector('meta[name=theme-color]')?.setAttribute('content', barColor)
}
