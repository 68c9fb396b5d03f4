import type { HealthData } from '@/apis/records/legacySelfCheck'
import { formatMeasurement } from '../person'

/** What the result and the comparison of the older version of the health self-check have in common. */

/** The colors of the bars for the six directions, from the top. */
export const BAR_COLORS = ['#EB0307', '#F84E0C', '#FB6811', '#FC8112', '#FF8F17', '#FBAE20']

export const toMeasurementRows = (data: HealthData = {}) => [
  { title: '年龄', value: formatMeasurement(data.age) },
  { title: '体重', value: formatMeasurement(data.weight, 'kg') },
  { title: '身高', value: formatMeasurement(data.height, 'cm') },
  { title: '腰围', value: formatMeasurement(data.circumference, 'cm') },
  { title: '血压', value: formatMeasurement(data.bloodpressure, 'mmHg') },
  { title: '血糖', value: formatMeasurement(data.bloodsugar, 'mmol/L') },
]
