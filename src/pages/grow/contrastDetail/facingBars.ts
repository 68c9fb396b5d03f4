import type { FocusArea } from '@/apis/records/selfCheckResults'
import { BAR_COLORS } from '@/features/selfCheck/legacy/measurements'
import { toList } from '@/utils/lists'

/** The names of the rows for which the later check has no direction. */
const DEFAULT_NAMES = ['毒素', '体质', '循环', '营养', '内分泌', '免疫']

interface FacingBars {
  name: string
  color: string
  /** In percent. This bar grows to the left. */
  laterValue: number
  /** In percent. This bar grows to the right. */
  earlierValue: number
}

/**
 * Returns the six rows of a chart that compares two health self-checks. The rows have the order of the later check's
 * directions. The directions of the earlier check may have another order, so they are found by their names.
 */
export const toFacingBars = (laterReasons?: FocusArea[], earlierReasons?: FocusArea[]): FacingBars[] =>
  BAR_COLORS.map((color, index) => {
    const { name, value = 0 } = toList(laterReasons).at(index) ?? {}
    if (!name) return { name: DEFAULT_NAMES[index], color, laterValue: 0, earlierValue: 0 }
    const earlierReason = toList(earlierReasons).find((reason) => reason.name === name)
    return { name, color, laterValue: value, earlierValue: earlierReason?.value ?? 0 }
  })
