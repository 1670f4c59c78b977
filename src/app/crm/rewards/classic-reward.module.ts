import { NgModule } from '@angular/core';
import { REWARD_BUILD } from './reward-build';
import RewardModule from './reward.module';

/** The reward pages in their older form. */
@NgModule({ imports: [RewardModule], providers: [{ provide: REWARD_BUILD, useValue: 'classic' }] })
export default class ClassicRewardModule {}
