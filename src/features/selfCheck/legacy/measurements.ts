import type { HealthData } from '@/apis/records/selfCheck'
import { measured } from '../person'

/** The colours of the older pages' six bars, from the top. */
export const BAR_COLOURS = ['#EB0307', '#F84E0C', '#FB6811', '#FC8112', '#FF8F17', '#FBAE20']

export const measurementsOf = (data: HealthData = {}) => [
  { title: '年龄', value: measured(data.age) },
  { title: '体重', value: measured(data.weight, 'kg') },
  { title: '身高', value: measured(data.height, 'cm') },
  { title: '腰围', value: measured(data.circumference, 'cm') },
  { title: '血压', value: measured(data.bloodpressure, 'mmHg') },
  { title: '血糖', value: measured(data.bloodsugar, 'mmol/L') },
]
