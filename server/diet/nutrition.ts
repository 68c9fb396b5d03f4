/** How the charts of the food diary are calculated from what a user has eaten. */

import { sumBy } from '../core/lists'
import type { Portion } from './diary'
import { STANDARD_AMOUNT, type Nutrient } from './foods'

/** In the units of `NUTRIENTS`. */
const DAILY_NEED = {
  protein: 60,
  carbohydrate: 250,
  fat: 60,
  fiber: 25,
  calcium: 800,
  iron: 15,
  vitaminC: 100,
  vitaminA: 700,
}
const KILOCALORIES_PER_GRAM = { protein: 4, carbohydrate: 4, fat: 9 }

export const sumNutrient = (portions: Portion[], nutrient: Nutrient) =>
  sumBy(portions, ({ food, weight }) => (food.values[nutrient] * weight) / STANDARD_AMOUNT)

/** Returns which share of the daily need is covered. 1 means all of it. */
export function calculateCoverage(portions: Portion[]) {
  const getCoverage = (nutrient: keyof typeof DAILY_NEED) => sumNutrient(portions, nutrient) / DAILY_NEED[nutrient]
  return {
    protein: roundShare(getCoverage('protein')),
    carbohydrate: roundShare(getCoverage('carbohydrate')),
    fat: roundShare(getCoverage('fat')),
    mineralSubstance: roundShare((getCoverage('calcium') + getCoverage('iron')) / 2),
    vitamin: roundShare((getCoverage('vitaminC') + getCoverage('vitaminA')) / 2),
    dietaryFiber: roundShare(getCoverage('fiber')),
  }
}

/** Returns which share of the energy comes from which nutrient, or nothing if there is no energy to divide. */
export function calculateEnergySplit(portions: Portion[]) {
  const getEnergy = (nutrient: keyof typeof KILOCALORIES_PER_GRAM) =>
    sumNutrient(portions, nutrient) * KILOCALORIES_PER_GRAM[nutrient]
  const protein = getEnergy('protein')
  const carbohydrate = getEnergy('carbohydrate')
  const fat = getEnergy('fat')
  const total = protein + carbohydrate + fat
  if (total === 0) return undefined
  return {
    protein: roundShare(protein / total),
    carbohydrate: roundShare(carbohydrate / total),
    fat: roundShare(fat / total),
  }
}

const roundShare = (share: number) => Math.round(share * 10_000) / 10_000
