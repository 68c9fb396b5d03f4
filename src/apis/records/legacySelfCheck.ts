/** The older self-check, which asks for symptoms and health data on a single page. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'
import type { SELF_CHECK_SEX, SymptomItem } from './selfCheck'
import type { SymptomCounts } from './selfCheckDashboard'
import type { BodyMeasurements, FocusArea, CheckSummary } from './selfCheckResults'

/** The symptoms that the user can select. `key` is the name of a group. */
export interface LegacySymptomGroups {
  itemResultPojoList?: Array<{ key?: string; selfcheckItemPojoList?: SymptomItem[] }>
}

/** A selected symptom. */
export interface ExplainedSymptom extends SymptomItem {
  /** Explanations of the symptom, such as its possible causes. */
  reasonName?: string[]
}

export interface HealthData extends BodyMeasurements {
  sex?: CodeOf<typeof SELF_CHECK_SEX>
  /** The circumference of the waist, in cm. */
  circumference?: number
  /** In mmHg, such as `120/80`. 0 if the user has left it out. */
  bloodpressure?: number | string
  /** In mmol/L. */
  bloodsugar?: number
}

export interface LegacyCheckResult {
  nickname?: string
  /** Whether the current user may suggest better explanations of symptoms. */
  auth?: boolean
  bmi?: number
  healthData?: HealthData
  /** Here, `th` and `bf` count all symptoms of this check and of the previous one. */
  count?: SymptomCounts
  /** The number of all symptoms that the form asks for. */
  allListCount?: number
  /** The symptoms, compared with the previous check. */
  health?: {
    /** New since the previous check. */
    th?: ExplainedSymptom[]
    /** Still there. */
    comm?: ExplainedSymptom[]
    /** Gone since the previous check. */
    bf?: ExplainedSymptom[]
  }
  reason?: FocusArea[]
}

/** The comparison of two checks. */
export interface LegacyCheckComparison extends SymptomCounts {
  name?: string
  sex?: CodeOf<typeof SELF_CHECK_SEX>
  /** The later check. */
  firstCheckInfoContrastPojo?: CheckSummary & HealthData
  /** The earlier check. */
  secondCheckInfoContrastPojo?: CheckSummary & HealthData
  /** The symptoms that only the later check has. */
  addCheck?: ExplainedSymptom[]
  /** The symptoms that both checks have. */
  stillCheck?: ExplainedSymptom[]
  /** The symptoms that only the earlier check has. */
  delCheck?: ExplainedSymptom[]
}

// The platform's names for these types.
export type { ExplainedSymptom as LegacyCheckItem, LegacyCheckComparison as LegacyCheckContrast }
