type Bmi = number | string | undefined

export const BANDS = [
  { below: 17, name: '极瘦', colour: '#1569FC' },
  { below: 18.5, name: '偏瘦', colour: '#1A91FA' },
  { below: 25, name: '理想体重', colour: '#0FA9D9' },
  { below: 30, name: '超重', colour: '#FAC506' },
  { below: 40, name: '严重超重', colour: '#FC870B' },
  { below: Infinity, name: '病态肥胖', colour: '#FA2020' },
]

/** The bands as words in a text, where the lowest has another name than on the scale. */
export const BAND_WORDS = ['极纤瘦', ...BANDS.slice(1).map(({ name }) => name)]

/** The place among the bands; none for a missing value. */
export const bandOf = (bmi: Bmi) => (Number(bmi) > 0 ? BANDS.findIndex(({ below }) => Number(bmi) < below) : undefined)

export const bandWord = (bmi: Bmi) => BAND_WORDS[bandOf(bmi) ?? -1] ?? ''
