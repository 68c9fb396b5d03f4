/** The older self-check, which asks for symptoms and health data on a single page. Field names are the server's. */

import type { SymptomItem } from './selfCheck'
import type { SymptomCounts } from './selfCheckDashboard'
import type { BodyMeasurements, CheckReason, CheckSummary } from './selfCheckResults'

/** The symptoms that the user can select. `key` is the name of a group. */
export interface LegacyItemGroups {
  itemResultPojoList?: Array<{ key?: string; selfcheckItemPojoList?: SymptomItem[] }>
}

export interface LegacyCheckItem extends SymptomItem {
  /** Explanations of the symptom, such as its possible causes. */
  reasonName?: string[]
}

export interface HealthData extends BodyMeasurements {
  sex?: number
  /** The circumference of the waist, in cm. */
  circumference?: number
  bloodpressure?: number | string
  bloodsugar?: number
}

export interface LegacyCheckResult {
  nickname?: string
  auth?: boolean
  bmi?: number
  healthData?: HealthData
  count?: SymptomCounts
  /** The number of all symptoms that the form asks for. */
  allListCount?: number
  /**
   * The symptoms that are new since the previous check (`th`), still there (`comm`) and gone (`bf`). In
   * `SymptomCounts`, `th` and `bf` mean all symptoms of this and of the previous check.
   */
  health?: Partial<Record<'th' | 'comm' | 'bf', LegacyCheckItem[]>>
  reason?: CheckReason[]
}

export interface LegacyCheckContrast extends SymptomCounts {
  name?: string
  sex?: number
  /** The later check. */
  firstCheckInfoContrastPojo?: CheckSummary & HealthData
  /** The earlier check. */
  secondCheckInfoContrastPojo?: CheckSummary & HealthData
  addCheck?: LegacyCheckItem[]
  stillCheck?: LegacyCheckItem[]
  delCheck?: LegacyCheckItem[]
}
