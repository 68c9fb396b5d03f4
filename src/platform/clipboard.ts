import { callNative, isPackagedApp } from './bridge'
import { toast } from './feedback'

declare module './bridge' {
  interface BridgeCalls {
    copy(text: string): void
  }
}

/** Copies a text, and tells the user so in a toast unless `isSilent` is set. Returns false if the device rejects it. */
export async function copyText(text: string, { isSilent = false } = {}): Promise<boolean> {
  try {
    if (isPackagedApp()) await callNative('copy', text)
    else await copyInBrowser(text)
  } catch {
    return false
  }
  if (!isSilent) toast('内容已复制')
  return true
}

async function copyInBrowser(text: string) {
  // Browsers offer `navigator.clipboard` only on https and localhost.
  if (navigator.clipboard) await navigator.clipboard.writeText(text)
  else copyFromTextarea(text)
}

function copyFromTextarea(text: string) {
  const textarea = document.createElement('textarea')
  textarea.value = text
  textarea.className = 'unseen'
  document.body.append(textarea)
  textarea.select()
  const isCopied = document.execCommand('copy')
  textarea.remove()
  if (!isCopied) throw new Error('The browser refused to copy.')
}
