import type { CheckReason } from '@/apis/records/selfCheck'
import { BAR_COLOURS } from '@/features/selfCheck/legacy/measurements'

/** The names of the bars that the first check has no data for. */
const DEFAULT_NAMES = ['毒素', '体质', '循环', '营养', '内分泌', '免疫']

/**
 * Six rows that compare two checks: the bar of the first check grows to the left, that of the second to the right. The values
 * are in percent. The rows are in the first check's order, and the second check's directions are found by their names.
 */
export const toFacingBars = (firstReasons: CheckReason[] = [], secondReasons: CheckReason[] = []) =>
  BAR_COLOURS.map((colour, index) => {
    const { name, value = 0 } = firstReasons.at(index) ?? {}
    if (!name) return { colour, name: DEFAULT_NAMES[index], left: 0, right: 0 }
    const secondReason = secondReasons.find((reason) => reason.name === name)
    return { colour, name, left: value, right: secondReason?.value ?? 0 }
  })
