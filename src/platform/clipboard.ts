import { bridge } from './bridge'
import { toast } from './feedback'

declare module './bridge' {
  interface BridgeCalls {
    copy: { send: string }
  }
}

/** Copies a text and says so, unless the caller has words of its own. Answers whether the device let it. */
export async function copyText(text: string, quiet = false): Promise<boolean> {
  try {
    if (bridge()) await bridge()!.call('copy', text)
    else await (navigator.clipboard?.writeText(text) ?? copyByHand(text))
  } catch {
    return false
  }
  if (!quiet) toast('内容已复制')
  return true
}

/** Browsers offer their clipboard only on safe addresses; on others a selected field can still be copied. */
function copyByHand(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.className = 'unseen'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('refused')
}
