import type { CheckReason } from '@/apis/records/selfCheck'
import { BAR_COLOURS } from '@/features/selfCheck/legacy/measurements'

const NAMES = ['毒素', '体质', '循环', '营养', '内分泌', '免疫']

/** Six rows in the first check's order, each with the second check's direction of the same name. In percent. */
export const facingBars = (first: CheckReason[] = [], second: CheckReason[] = []) =>
  BAR_COLOURS.map((colour, i) => {
    const { name, value = 0 } = first.at(i) ?? {}
    if (!name) return { colour, name: NAMES[i], left: 0, right: 0 }
    return { colour, name, left: value, right: second.find((other) => other.name === name)?.value ?? 0 }
  })
