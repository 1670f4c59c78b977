const tab = (title: string, icon: string, route: string, match?: string) => ({
  title: `app.tabs.${title}`,
  icon: { name: icon, src: 'mat' },
  route,
  match,
});

/** Without channels, so that the bar shows in a browser too. */
export const tabbar = [
  tab('home', 'home', '/app/home/brand/@brandId', 'home'),
  tab('ordering', 'restaurant_menu', '/app/ordering/brand/@brandId', 'ordering'),
  { ...tab('membership', 'qr_code', '#scanQR'), member: true },
  tab('stores', 'store', '/app/directory/brand/@brandId', 'app/directory'),
  tab('news', 'article', '/app/news/brand/@brandId?type=news', 'app/news'),
];
