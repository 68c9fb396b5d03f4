/** The summary of a day in the food diary, and the ring chart in it. */

import type { DietLesson, EnergyShares, DietDish, FoodDaySummary, NutrientCoverage } from '@/apis/records/diet'
import type { Sector } from '@/components/ring/ring'

/** The sources of energy that the ring chart compares. */
export const MACRONUTRIENTS = [
  { key: 'protein', name: '蛋白质', color: '#0FA9D9' },
  { key: 'carbohydrate', name: '碳水', color: '#FAC506' },
  { key: 'fat', name: '脂肪', color: '#FF5C56' },
] as const

/** All nutrients that the server compares with the daily need. */
export const NUTRIENTS = [
  ...MACRONUTRIENTS,
  { key: 'mineralSubstance', name: '矿物质', color: '#0FA9D9' },
  { key: 'vitamin', name: '维生素', color: '#FAC506' },
  { key: 'dietaryFiber', name: '膳食纤维', color: '#00BEB1' },
] as const

export interface DaySummary {
  /** Which fraction of the day's energy comes from each macronutrient. Without it, the ring chart is a placeholder. */
  energyShares?: EnergyShares
  /**
   * Whether the placeholder has the chart's colors. It is gray until the server has sent energy shares for this day.
   * From then on it is colored, so that the chart doesn't turn gray if a later response lacks the shares.
   */
  isPlaceholderColored: boolean
  coverage: NutrientCoverage
  lessons: DietLesson[]
  dishes: DietDish[]
}

/**
 * Converts the server's response. If a field is missing in the response, the summary keeps the value from the previous
 * response for the same day. Only the energy shares are not kept.
 */
export const toDaySummary = (response: FoodDaySummary, previous?: DaySummary): DaySummary => ({
  energyShares: response.dietaryPatternVO,
  isPlaceholderColored: Boolean(response.dietaryPatternVO) || Boolean(previous?.isPlaceholderColored),
  coverage: { ...previous?.coverage, ...response.nutrientElementVO },
  lessons: response.relevanceContentVOList ?? previous?.lessons ?? [],
  dishes: response.worksVOList ?? previous?.dishes ?? [],
})

const PLACEHOLDER_SECTORS = {
  protein: { value: 0.6, gray: '#CCCCCC' },
  carbohydrate: { value: 0.2, gray: '#D8D8D8' },
  fat: { value: 0.2, gray: '#EDEDED' },
}

export const getRingSectors = ({ energyShares, isPlaceholderColored }: DaySummary): Sector[] =>
  energyShares ? getEnergySectors(energyShares) : getPlaceholderSectors(isPlaceholderColored)

const getEnergySectors = (energyShares: EnergyShares): Sector[] =>
  MACRONUTRIENTS.map(({ key, name, color }) => {
    const value = energyShares[key] ?? 0
    const percentage = `${(value * 100).toFixed(2)}%`
    // By design, only the label has a space after the colon.
    return { name, value, color, label: `${name}: ${percentage}`, tooltip: `${name}:${percentage}` }
  })

const getPlaceholderSectors = (isColored: boolean): Sector[] =>
  MACRONUTRIENTS.map(({ key, name, color }) => {
    const { value, gray } = PLACEHOLDER_SECTORS[key]
    return { name, label: name, value, color: isColored ? color : gray }
  })
