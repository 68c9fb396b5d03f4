export const BRAND = { name: 'Velmora', slogan: '健康生活，从家开始', sloganInEnglish: 'HEALTH BEGINS AT HOME' }
