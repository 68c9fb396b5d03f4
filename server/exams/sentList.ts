import { refuse } from '../core/family'

/** A list of records that came as JSON text. */
export function sentList<T extends object>(text: string | undefined): T[] {
  try {
    const list: unknown = JSON.parse(text ?? '')
    if (Array.isArray(list) && list.every((one) => one && typeof one === 'object')) return list
  } catch {
    // Refused like anything else that is no list.
  }
  return refuse(1, '提交的内容格式有误')
}
