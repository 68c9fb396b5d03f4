/** The pages of the food diary. */
export const DIET_PAGES = {
  day: 'pages/dietPlan/dietHome/DietHome',
  catalogue: 'pages/dietPlan/selectFood/SelectFood',
  food: 'pages/dietPlan/dietDetail/DietDetail',
  estimation: 'pages/dietPlan/foodEstimation/FoodEstimation',
  dish: 'pages/dietPlan/releaseFood/ReleaseFood',
}
