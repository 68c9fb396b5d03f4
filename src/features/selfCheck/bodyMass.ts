/** The scale of the body mass index, and the name for each value. */

/** The server may send the index as a number or as a string. */
type Bmi = number | string | undefined

/** The bands of the scale, from underweight to obese. `limit` is the lowest value that belongs to the next band. */
export const BMI_BANDS = [
  { limit: 17, name: '极瘦', color: '#1569FC' },
  { limit: 18.5, name: '偏瘦', color: '#1A91FA' },
  { limit: 25, name: '理想体重', color: '#0FA9D9' },
  { limit: 30, name: '超重', color: '#FAC506' },
  { limit: 40, name: '严重超重', color: '#FC870B' },
  { limit: Infinity, name: '病态肥胖', color: '#FA2020' },
]

/** Other pages use these names. Only the first one differs from that on the scale. */
export const BMI_LABELS = ['极纤瘦', ...BMI_BANDS.slice(1).map(({ name }) => name)]

/** Returns the index of the band, or `undefined` if there is no value. */
export function findBmiBand(bmi: Bmi): number | undefined {
  const hasValue = Number(bmi) > 0
  return hasValue ? BMI_BANDS.findIndex(({ limit }) => Number(bmi) < limit) : undefined
}

/** Returns the name for a value, or an empty string if there is no value. */
export function getBmiLabel(bmi: Bmi): string {
  const band = findBmiBand(bmi)
  return band === undefined ? '' : BMI_LABELS[band]
}
