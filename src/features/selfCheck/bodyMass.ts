/** Body mass index, as a number or a text. */
type Bmi = number | string | undefined

/** From thin to fat. Each band ends below its `limit`. */
export const BMI_BANDS = [
  { limit: 17, name: '极瘦', colour: '#1569FC' },
  { limit: 18.5, name: '偏瘦', colour: '#1A91FA' },
  { limit: 25, name: '理想体重', colour: '#0FA9D9' },
  { limit: 30, name: '超重', colour: '#FAC506' },
  { limit: 40, name: '严重超重', colour: '#FC870B' },
  { limit: Infinity, name: '病态肥胖', colour: '#FA2020' },
]

/** What the bands are called outside of the scale. Only the first has another name there. */
export const BMI_LABELS = ['极纤瘦', ...BMI_BANDS.slice(1).map(({ name }) => name)]

/** Index in `BMI_BANDS`, or `undefined` for a missing value. */
export const findBmiBand = (bmi: Bmi) =>
  Number(bmi) > 0 ? BMI_BANDS.findIndex(({ limit }) => Number(bmi) < limit) : undefined

/** Empty for a missing value. */
export const getBmiLabel = (bmi: Bmi) => BMI_LABELS[findBmiBand(bmi) ?? -1] ?? ''
