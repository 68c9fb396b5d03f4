/** What the result page and the comparison page of the old one-page form for health self-checks have in common. */

import type { HealthData } from '@/apis/records/legacySelfCheck'
import { formatMeasurement } from '../person'

/** The colors of the bars for the six directions (areas of health in which the person should improve), from the top. */
export const BAR_COLORS = ['#EB0307', '#F84E0C', '#FB6811', '#FC8112', '#FF8F17', '#FBAE20']

/** Returns a row for each measurement. Those that the server doesn't have get an empty value. */
export const toMeasurementRows = (data: HealthData = {}) => [
  { title: '年龄', value: formatMeasurement(data.age) },
  { title: '体重', value: formatMeasurement(data.weight, 'kg') },
  { title: '身高', value: formatMeasurement(data.height, 'cm') },
  { title: '腰围', value: formatMeasurement(data.circumference, 'cm') },
  { title: '血压', value: formatMeasurement(data.bloodpressure, 'mmHg') },
  { title: '血糖', value: formatMeasurement(data.bloodsugar, 'mmol/L') },
]
