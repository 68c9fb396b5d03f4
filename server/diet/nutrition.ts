/** Calculates the charts of the food diary from what a user has eaten. */

import { sumBy } from '../core/lists'
import type { Portion } from './diary'
import { STANDARD_AMOUNT, type Nutrient } from './foods'

/** Roughly what an adult needs each day, in the units of `NUTRIENTS`. */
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

/** Returns how much of a nutrient the portions contain, in the unit that `NUTRIENTS` lists for it. */
export const sumNutrient = (portions: Portion[], nutrient: Nutrient) =>
  sumBy(portions, ({ food, weight }) => (food.nutrition[nutrient] * weight) / STANDARD_AMOUNT)

const roundToFourDecimals = (value: number) => Math.round(value * 10_000) / 10_000

/** Returns how much of each daily need the portions cover. 1 means all of it. The app expects these keys. */
export function calculateCoverage(portions: Portion[]) {
  const getCoverage = (nutrient: keyof typeof DAILY_NEED) => sumNutrient(portions, nutrient) / DAILY_NEED[nutrient]
  return {
    protein: roundToFourDecimals(getCoverage('protein')),
    carbohydrate: roundToFourDecimals(getCoverage('carbohydrate')),
    fat: roundToFourDecimals(getCoverage('fat')),
    // The average of two nutrients stands for all minerals, and that of two others for all vitamins.
    mineralSubstance: roundToFourDecimals((getCoverage('calcium') + getCoverage('iron')) / 2),
    vitamin: roundToFourDecimals((getCoverage('vitaminC') + getCoverage('vitaminA')) / 2),
    dietaryFiber: roundToFourDecimals(getCoverage('fiber')),
  }
}

/** Returns the fraction of the energy that comes from each nutrient, or `undefined` if there is no energy. */
export function calculateEnergyShares(portions: Portion[]) {
  const getEnergy = (nutrient: keyof typeof KILOCALORIES_PER_GRAM) =>
    sumNutrient(portions, nutrient) * KILOCALORIES_PER_GRAM[nutrient]
  const protein = getEnergy('protein')
  const carbohydrate = getEnergy('carbohydrate')
  const fat = getEnergy('fat')
  const total = protein + carbohydrate + fat
  if (total === 0) return undefined
  return {
    protein: roundToFourDecimals(protein / total),
    carbohydrate: roundToFourDecimals(carbohydrate / total),
    fat: roundToFourDecimals(fat / total),
  }
}
