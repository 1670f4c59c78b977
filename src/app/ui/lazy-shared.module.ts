import { NgModule } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { ComponentsModule } from './components.module';
import { UxModule } from './ux.module';

/** What the membership pages import in one go. */
@NgModule({ exports: [ComponentsModule, MatButtonModule, UxModule] })
export class LazySharedModule {}
