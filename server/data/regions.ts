import { texts, type Texts } from './texts';

function area(id: number, code: string, name: Texts, latitude: number, longitude: number) {
  return { id, code, ...texts('name', name), latitude, longitude };
}

/** What guests can filter stores by. */
export const regions = [
  {
    ...area(1, 'C', ['Central', '中區', '中央部'], 1.2966, 103.8485),
    subs: [
      area(11, 'MB', ['Marina Bay', '濱海灣', 'マリーナベイ'], 1.2834, 103.8607),
      area(12, 'NV', ['Novena', '諾維娜', 'ノベナ'], 1.3204, 103.8439),
      area(13, 'TB', ['Tiong Bahru', '中峇魯', 'チョンバル'], 1.2861, 103.827),
    ],
  },
  {
    ...area(2, 'E', ['East', '東區', '東部'], 1.3404, 103.9485),
    subs: [
      area(21, 'TP', ['Tampines', '淡濱尼', 'タンピネス'], 1.3496, 103.9568),
      area(22, 'KT', ['Katong', '加東', 'カトン'], 1.3039, 103.9012),
    ],
  },
  {
    ...area(3, 'W', ['West', '西區', '西部'], 1.3404, 103.709),
    subs: [
      area(31, 'JE', ['Jurong East', '裕廊東', 'ジュロン・イースト'], 1.3329, 103.7436),
      area(32, 'CL', ['Clementi', '金文泰', 'クレメンティ'], 1.3162, 103.7649),
    ],
  },
];
